export interface WidgetAnswer {
  text?: string;
  value: string;
  /** Check boxes: each answer is an item of its own. */
  IT?: string;
  exclude?: string[];
}

interface WidgetValidation {
  /** A name in `QV.Widget.ValidationFunctions`. */
  validationFunc: string;
  params?: any;
}

/** A widget as a question configures it; each type adds its own parameters. */
export interface WidgetRecord {
  id: string;
  /** A name in `QV.Widget`, looked up when the question is drawn. */
  type: string;
  className?: string;
  label?: string;
  /** The field of a stored record that the answer fills. */
  field?: string;
  templates?: { container?: string; wrapper?: string; input?: string; [part: string]: string | undefined };
  validation?: WidgetValidation;
  answers?: WidgetAnswer[];
  [parameter: string]: any;
}
