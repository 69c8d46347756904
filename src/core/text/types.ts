export interface DateLabels {
  setDateButtonLabel: string;
  setTimeButtonLabel: string;
  setDurationButtonLabel: string;
  calTodayButtonLabel: string;
  clearButton: string;
  titleDateDialogLabel: string;
  titleTimeDialogLabel: string;
  tooltip: string;
  nextMonth: string;
  prevMonth: string;
  /** Sunday first. */
  daysOfWeek: string[];
  daysOfWeekShort: string[];
  monthsOfYear: string[];
  monthsOfYearShort: string[];
  durationLabel: string[];
  durationDays: string[];
  meridiem: string[];
}

/** Formats use the tokens %A %B %b %d %-d %m %Y %y %k %l %M %p. */
export interface DateFormats {
  headerFormat: string;
  dateFormat: string;
  shortDateFormat: string;
  timeOutput: string;
  durationFormat: string;
  durationOrder: string[];
  dateFieldOrder: string[];
  timeFieldOrder: string[];
  slideFieldOrder: string[];
  timeFormat: 12 | 24;
  /** 0 is Sunday. */
  calStartDay: number;
  useArabicIndic: boolean;
  dateTimeFormat?: string;
}

/** The texts of one namespace in one language pair. Several of them may be registered and are then joined. */
export interface BundleRecord {
  id?: string;
  namespace?: string;
  language?: string;
  locale?: string;
  /** The language's name in that language. */
  localized?: string;
  direction?: 'ltr' | 'rtl';
  /** Markup by key; "{{{ id }}}" stands for a dynamic text. */
  resources?: Record<string, string>;
  dates?: Partial<DateLabels>;
  dateConfigs?: Partial<DateFormats>;
  deviceType?: string;
  isSTUDY?: boolean;
}

/** Which of the languages that the app has texts for a study uses, and how. */
export interface LanguageRow {
  /** The pair, such as "de-AT". */
  id: string;
  active: boolean;
  /** The pair whose core texts this one takes over; false where it has its own. */
  mappedFrom: false | string;
  siteFacing: boolean;
  subjectFacing: boolean;
  /** Countries whose sites are offered the language; "ALL" for every site. */
  displayLocales: string[];
  /** Where the language's display name comes from, if not from its own texts. */
  replaceLocalized?: { resource: string; options: LanguagePair & { namespace: string } };
  overrideDateConfigs?: Partial<DateFormats>;
}

export interface LanguageConfig {
  siteFacingRoles: string[];
  subjectFacingRoles: string[];
  /** The last word on what a language selection offers. */
  customFiltering(languages: string[], filtering?: unknown): Promise<string[]>;
  languages: LanguageRow[];
}

export interface LanguagePair {
  language: string;
  locale: string;
}

/** A text key, looked up in the current pair, or the same with its namespace. */
export type TextKey = string | { namespace: string; key: string };

export interface TemplateRecord {
  name: string;
  namespace: string;
  template: string;
}

export interface DynamicTextRecord {
  id: string;
  evaluate(): unknown;
  /** What stands in while screenshots are taken. */
  screenshots?: { values?: unknown[]; getValues?(): unknown };
}
