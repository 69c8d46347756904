import _ from 'underscore';

/** Makes what a person typed, or what came from outside, safe to stand in markup. */
export const escapeHtml = (text: unknown): string => _.escape(String(text ?? ''));
