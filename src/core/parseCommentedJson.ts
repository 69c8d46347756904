/** Reads JSON that people edit: it may hold comments and trailing commas, which JSON itself refuses. */
export function parseCommentedJson<T>(text: string): T {
  const without = (notJson: RegExp, json: string) => json.replace(notJson, (_match, quoted = '') => quoted);
  const uncommented = without(/("(?:\\.|[^"\\])*")|\/\/.*|\/\*[\s\S]*?\*\//g, text);
  return JSON.parse(without(/("(?:\\.|[^"\\])*")|,(?=\s*[}\]])/g, uncommented));
}
