/** Loads the whole core, so that everything it registers by name is there before a study is. */
import './dynamicTexts';
import './raterTraining';
import './Utilities';
import './messages';
import './questionnaire';
import './schedule';
import './session';
import './storage';
import './text';
import './transmit';
import './views';
import './widgets';
