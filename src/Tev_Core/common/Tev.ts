/** The extension layer's own namespace. Modules add their functions to its tables when they load. */
export const Tev: Record<string, any> = {
  CollectionModelUtils: {},
  DateTimeUtils: {},
  DeviceStatusUtils: {},
  QuestionnaireUtils: {},
  SiteRolloutUtils: {},
  VisitUtils: {},
  LanguageUtils: {},
  engineInstance: {},
  engineClasses: {},
  /** Every field of a study's stored models must be encrypted. */
  EncryptModelStrings: true,
};

Object.assign(globalThis, { Tev });
