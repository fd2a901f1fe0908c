/**
 * How the text of an exported note names a file of its archive. Blanks and brackets would end a Markdown link, and "#" the
 * path.
 */
export const fileInArchive = (path: string): string =>
  encodeURI(path.toWellFormed()).replace(/[()'#]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`)
