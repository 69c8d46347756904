import './logicScheduling';
import './negateSchedule';
