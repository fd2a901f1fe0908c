/** Escapes Markdown in plain text. */
export const escapeText = (text: string): string =>
  text
    .replace(/[\\`*[\]<~|$]|(?<![^\W_])_|_(?![^\W_])/g, '\\$&')
    .replace(/(?<=^|\s)#/g, '\\#')
    .replace(/&(?=#?\w+;)/g, '\\&')
