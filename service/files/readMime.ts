/** The type that a client gives a file, in lower case: `fileHeaders` compares it. */
export const readMime = (mime: string): string =>
  /^[\w.+-]+\/[\w.+-]+$/.test(mime) ? mime.toLowerCase() : 'application/octet-stream'
