import { QV } from '@/application';
import { Languages } from './Languages';

/** The app's one string registry. It exists before the script that registers the language bundles runs. */
export const strings = new Languages();

QV.strings = strings;
