/** Where the date questions of these diaries start. */
export const yearStart = `${new Date().getFullYear()}-01-01`;
