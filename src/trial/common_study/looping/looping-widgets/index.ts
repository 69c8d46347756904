import './TevEngineBasedReviewScreen';
