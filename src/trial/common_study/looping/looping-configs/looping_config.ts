import { loopingStatus } from '@/Tev_Core/common/engines/loopingStatus';

/** The state that all modules of the looping feature share. */
export const looping_config = {
  ...loopingStatus,
  /** The item group of the loop whose review screen was built last. */
  UNIQUE_ID: '',
  /** Whether a new instance is being added; otherwise one is being edited or deleted. */
  IN_ADD_MODE: false,
};
