import './AddPendingDUA';
import './validateAmendments';
