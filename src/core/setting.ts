import { QV } from '@/application';
import type { CoreSettings } from './QVNamespace';

/** A setting as the study has it, or else the core's own value. */
export const setting = <Name extends keyof CoreSettings>(name: Name): CoreSettings[Name] =>
  QV.StudyDesign?.[name] ?? QV.CoreSettings[name];
