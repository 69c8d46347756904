/** What is being done with a question of a loop. Only while it is displayed does an answer change its value. */
export const loopingStatus = {
  STATUS_NEW: 0,
  STATUS_EDIT: 1,
  STATUS_DEL: 2,
  STATUS_BEFORE_DISPLAYED: 3,
  STATUS_AFTER_DISPLAYED: 4,
  STATUS_NAVIGATED: 5,
} as const;
