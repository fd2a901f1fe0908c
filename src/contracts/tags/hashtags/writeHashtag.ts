/** Escapes what Markdown would parse as markup in the tag's name. Only a single "_" between letters is plain text. */
export const writeHashtag = (path: string): string =>
  `#${path.replace(/[\\`~[\]&|{}$]|(?<![^\W_])_|_(?![^\W_])/g, '\\$&')}`
