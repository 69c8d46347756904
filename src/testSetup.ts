import 'fake-indexeddb/auto';
import './application';
import './coreSettings';
import './Errors';
import './pageSettings';
