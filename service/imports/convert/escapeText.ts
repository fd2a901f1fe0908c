/** Escapes Markdown in plain text. */
export const escapeText = (text: string): string =>
  text
    .replace(/[\\`*[\]<~|$]|(?<![^\W_])_|_(?![^\W_])/g, '\\$&')
    .replace(/(?<=^|\s)#/g, '\\#')
    .replace(/&(?=#?\w+;)/g, '\\&')

/** Keeps addresses as they are: a backslash in one would be a part of it. Not for the text of a link. */
export const escapeAroundAddresses = (text: string): string =>
  text
    .split(/(\bhttps?:\/\/[^\s<]+)/)
    .map((part, index) => (index % 2 ? part.replaceAll('|', '%7C') : escapeText(part)))
    .join('')
