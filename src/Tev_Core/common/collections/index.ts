import './Amendments';
import './PendingDUAs';
