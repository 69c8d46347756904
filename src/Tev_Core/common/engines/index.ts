import './LoopingStorageEngine';
