declare global {
  interface Date {
    /** The instant in UTC. */
    ISOStamp(): string;
    /** The local date and time with its offset from UTC. */
    ISOLocalTZStamp(): string;
    /** Milliseconds of local time before (-) or after UTC. */
    getOffset(): number;
  }
}

const MINUTE = 60_000;

function offsetText(minutes: number): string {
  const [hours, rest] = [Math.floor(Math.abs(minutes) / 60), Math.abs(minutes) % 60];
  return `${minutes < 0 ? '-' : '+'}${String(hours).padStart(2, '0')}:${String(rest).padStart(2, '0')}`;
}

const extensions = {
  ISOStamp(this: Date): string {
    return this.toISOString();
  },
  ISOLocalTZStamp(this: Date): string {
    const minutes = -this.getTimezoneOffset();
    return new Date(this.getTime() + minutes * MINUTE).toISOString().replace('Z', offsetText(minutes));
  },
  getOffset(this: Date): number {
    return -this.getTimezoneOffset() * MINUTE;
  },
};

for (const [name, value] of Object.entries(extensions)) {
  Object.defineProperty(Date.prototype, name, { value, configurable: true, writable: true });
}

export {};
