/** For parts of a request that are kept: a slice keeps the whole text in memory, which can have 1 MB. */
export const ownCopy = (text: string): string => Buffer.from(text).toString()
