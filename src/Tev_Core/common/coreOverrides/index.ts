import './defeatSchedules';
import './visitService';
