import './Tev_ScheduleManager';
import './TevLateBindingManager';
import './Tev_BaseModel';
