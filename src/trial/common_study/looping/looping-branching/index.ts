import './loopingBranchFunctions';
