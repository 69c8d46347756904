import './Tev_LanguageSelectWidget';
import './Tev_RoleSelectWidget';
import './Tev_NumericRatingScale';
import './Tev_NumericTextBox';
import './Tev_ImageWidget';
