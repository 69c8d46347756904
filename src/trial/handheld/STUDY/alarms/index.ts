import './standardAlarm';
