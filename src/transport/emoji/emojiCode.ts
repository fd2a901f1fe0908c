/** An emoji as picture sets name it: "2764-fe0f" for a red heart. */
export const emojiToUnified = (emoji: string): string =>
  [...emoji].map((character) => character.codePointAt(0)?.toString(16)).join('-')

export const emojiFromUnified = (code: string): string =>
  String.fromCodePoint(...code.split('-').map((point) => Number.parseInt(point, 16)))
