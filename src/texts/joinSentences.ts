/** Joins texts to a paragraph. Chinese and Japanese have no space between sentences. */
export const joinSentences = (first: string, second: string): string =>
  /[。！？]$/.test(first) ? first + second : `${first} ${second}`
