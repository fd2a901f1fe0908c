/** A file that this page holds itself, such as one that is still uploading. */
export const isLocalFile = (address: string) => /^(blob|data):/.test(address)

export const withQuery = (address: string, query: string) =>
  `${address}${address.includes('?') ? '&' : '?'}${query}`
