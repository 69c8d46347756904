import './branchingHelpers';
import './branchFunctions';
import './negate';
import './logicBranching';
