import studyDesign from './study-design';

export default { studyDesign };
