import { QV } from '@/application';

type LogLevel = 'TRACE' | 'DEBUG' | 'INFO' | 'OPERATIONAL' | 'WARN' | 'ERROR' | 'FATAL';

export interface LogEntry {
  level: LogLevel;
  logger: string;
  message: string;
  clientTime: string;
}

/** Where entries go beside the console: the stored log adds itself here once its store is open. */
export const logSinks: Array<(entry: LogEntry) => void> = [];

/** Ids name a record well enough; its fields may hold answers or secrets, so they never reach the log. */
function describe(value: unknown): string {
  if (value instanceof Error) return `${value.name}: ${value.message}`;
  if (typeof value !== 'object' || value === null) return String(value);
  const { id, cid } = value as { id?: unknown; cid?: unknown };
  const name = value.constructor?.name || 'record';
  return id === undefined && cid === undefined && name === 'Object'
    ? safeJson(value)
    : `${name}(${id ?? cid})`;
}

const SECRET = /password|salt|secret|ink|token/i;

function safeJson(value: object): string {
  try {
    return JSON.stringify(value, function (this: Record<string, unknown>, key, written) {
      if (SECRET.test(key)) return undefined;
      // A model has already turned into its fields in `written`; the original still knows what it is.
      const inner = this[key];
      return inner instanceof Error || isModel(inner) ? describe(inner) : written;
    });
  } catch {
    return '[record]';
  }
}

const isModel = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && 'attributes' in value;

const consoleMethod = {
  TRACE: 'debug',
  DEBUG: 'debug',
  INFO: 'info',
  OPERATIONAL: 'info',
  WARN: 'warn',
  ERROR: 'error',
  FATAL: 'error',
} as const;

/** A module's named logger. */
export class Logger {
  constructor(readonly name: string) {}

  print(level: LogLevel, message: string, ...details: unknown[]): void {
    const text = [message, ...details.map(describe)].join(' ');
    if (level !== 'TRACE' && level !== 'DEBUG') console[consoleMethod[level]](`[${this.name}] ${text}`);
    const entry = { level, logger: this.name, message: text, clientTime: new Date().toISOString() };
    for (const sink of logSinks) sink(entry);
  }

  trace(message: string, ...details: unknown[]): void {
    this.print('TRACE', message, ...details);
  }
  debug(message: string, ...details: unknown[]): void {
    this.print('DEBUG', message, ...details);
  }
  info(message: string, ...details: unknown[]): void {
    this.print('INFO', message, ...details);
  }
  operational(message: string, ...details: unknown[]): void {
    this.print('OPERATIONAL', message, ...details);
  }
  warn(message: string, ...details: unknown[]): void {
    this.print('WARN', message, ...details);
  }
  error(message: string, ...details: unknown[]): void {
    this.print('ERROR', message, ...details);
  }
  traceEnter(section: string): void {
    this.trace(`Enter ${section}`);
  }
  traceExit(section: string): void {
    this.trace(`Exit ${section}`);
  }
}

/** The device wrapper loads before every module and finds the logger here. */
QV.Class.Logger = Logger;
