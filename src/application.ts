import type { QVNamespace } from './core/QVNamespace';

/*
 * The first script of the page: the one global object through which the core, the device layer and the study
 * find each other's registries, settings and services. The tables are empty here, never missing.
 */
export const QV = {
  coreVersion: '',
  coreDbVersion: 2.5,
  appName: '',
  apiBase: '',
  Model: {},
  Collection: {},
  Widget: { ValidationFunctions: {}, ParamFunctions: {}, ReviewScreen: {}, Mixin: {} },
  View: {},
  Router: {},
  Class: {},
  Data: {},
  Utilities: { localStorage: {} },
  Helpers: {},
  Actions: {},
  Transmit: {},
  Respond: {},
  Resources: {},
  Preferred: {},
  Notify: {},
  Branching: { branchFunctions: {} },
  Schedule: { DisplayItem: {}, schedulingFunctions: {}, alarmFunctions: {} },
  Gateways: { Subject: {}, Site: {} },
  DynamicText: {},
  Wrapper: { Utils: {} },
  CoreSettings: {},
  Error: {},
  VisitStates: {
    AVAILABLE: 'Available',
    NOT_AVAILABLE: 'Not Available',
    IN_PROGRESS: 'In Progress',
    SKIPPED: 'Skipped',
    COMPLETED: 'Completed',
    INCOMPLETE: 'Incomplete',
  },
  QuestionnaireStates: {
    AVAILABLE: 'available',
    NOT_AVAILABLE: 'notavailable',
    SKIPPED: 'skipped',
    COMPLETED: 'completed',
  },
  Visits: { availabilityFunctions: {} },
} as unknown as QVNamespace;

Object.assign(globalThis, { QV });
