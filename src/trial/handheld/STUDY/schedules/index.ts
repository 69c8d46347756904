/*
 * Has the scheduling functions registered on import and exports an empty fragment.
 */
import './schedules';

export default {};
