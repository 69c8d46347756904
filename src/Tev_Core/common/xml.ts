/** Reads XML; the browser's parser answers malformed text with a document that describes the error. */
export function parseXml(text: string): Document {
  const parsed = new DOMParser().parseFromString(text, 'application/xml');
  const problem = parsed.querySelector('parsererror');
  if (problem) throw new Error(`Not well-formed XML: ${problem.textContent}`);
  return parsed;
}
