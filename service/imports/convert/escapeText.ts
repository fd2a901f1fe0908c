/** Writes a plain text so that Markdown shows it as it is. */
export const escapeText = (text: string): string =>
  text
    .replace(/[\\`*[\]<~|$]|(?<![^\W_])_|_(?![^\W_])/g, '\\$&')
    .replace(/(?<=^|\s)#/g, '\\#')
    .replace(/&(?=#?\w+;)/g, '\\&')

/** An address that no Markdown link ends in the middle of. */
export const escapeAddress = (address: string): string =>
  address.replace(/[\s()<>\\]/g, (sign) =>
    encodeURIComponent(sign).replace(/[()]/g, (one) => `%${one.charCodeAt(0).toString(16)}`),
  )
