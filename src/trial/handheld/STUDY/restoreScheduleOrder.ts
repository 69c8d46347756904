import type Backbone from 'backbone';
import { QV } from '@/application';

/** Has the dashboard's diary list drawn again when it isn't in the order of the schedules. */
export function restoreScheduleOrder(): void {
  const role: string = QV.security.activeUser?.get('role');
  const schedules: Backbone.Model[] = QV.Helpers.getScheduleModels();
  const diaries = schedules
    .filter((schedule) => schedule.get('target').objectType === 'questionnaire')
    .filter((schedule) => schedule.get('scheduleRoles')?.includes(role) ?? true)
    .map((schedule) => schedule.get('target').id);
  const positions = [...document.querySelectorAll('#questionnairesList > *')]
    .map((item) => diaries.indexOf(item.id))
    // Drawing again can't put an item in order that no schedule knows.
    .filter((position) => position >= 0);
  if (positions.some((position, index) => position < positions[index - 1])) QV.Data.Questionnaire.render();
}
