/** The circumstances of a recording, by which a playback is checked. Older scripts lack the later fields. */
export interface ScriptMetaData {
  /** The real clock at the start, in milliseconds. */
  nativeDate: number;
  /** The app's clock at the start, from which recorded dates are counted. */
  startDate: number;
  studyVersion: string;
  clinicalTrial: string;
  modality: string;
  /** The version of the tool that recorded the script. */
  autoVersion: number;
  browser: Browser;
  roleStart: string;
  startingView: string;
}

export interface Browser {
  name: string;
  version?: string;
}

export interface Command {
  /** Milliseconds since the command before. */
  wait?: number;
  /** What happens: a page event or one of the tool's own commands. */
  event: string;
  selector: string | null;
  data: any;
}

/** The metadata, then the commands in their order. */
export type Script = [ScriptMetaData, ...Command[]];

/** A script that runs or is being recorded. */
export interface ScriptFrame {
  /** Empty for a recording. */
  scriptName: string;
  script: Script;
  /** The position of the current command. */
  ndx: number;
}
