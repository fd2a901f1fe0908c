/** Writes a plain text so that Markdown shows it as it is. */
export const escapeText = (text: string): string =>
  text
    .replace(/[\\`*[\]<~|$]|(?<![^\W_])_|_(?![^\W_])/g, '\\$&')
    .replace(/(?<=^|\s)#/g, '\\#')
    .replace(/&(?=#?\w+;)/g, '\\&')
