import './Amendment';
import './PendingDUA';
