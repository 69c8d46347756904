import './getDateConfigDateFormat';
import './getDateConfigShortDateFormat';
import './HHTrainingModuleNumericTextBox';
