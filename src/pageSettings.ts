import _ from 'underscore';
import { QV } from './application';

/** Templates know two forms only: a value, inserted as it is, and statements. Neither escapes anything. */
_.templateSettings = {
  interpolate: /\{\{(.+?)\}\}/g,
  evaluate: /\{\[([\s\S]+?)\]\}/g,
};

QV.coreVersion = '2.8.1.15';
QV.appName = 'Mivora App';
QV.apiBase = '/api';
