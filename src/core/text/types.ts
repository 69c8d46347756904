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
