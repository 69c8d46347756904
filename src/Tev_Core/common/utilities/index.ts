import './CollectionModelUtils';
import './DateTimeUtils';
import './deviceStatusUtils';
import './QuestionnaireUtils';
import './SiteRolloutUtils';
import './obfuscatorReservedNamesGenerator';
import './LanguageUtils';
