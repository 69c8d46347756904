/** Reads JSON that people edit: it may hold comments and trailing commas, which JSON itself refuses. */
export function parseCommentedJson<T>(text: string): T {
  const notJson = /("(?:\\.|[^"\\])*")|\/\/.*|\/\*[\s\S]*?\*\/|,(?=\s*[}\]])/g;
  return JSON.parse(text.replace(notJson, (_match, quoted = '') => quoted));
}
