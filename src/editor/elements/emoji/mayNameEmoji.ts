const shortcode = /^(?:[\p{L}\p{N}_+-]+:?)?$/u

/**
 * Whether what follows a ":" can still be the search for an emoji. After ":) " or "Note : " people go on writing,
 * and Enter must not replace their sentence.
 */
export const mayNameEmoji = (typed: string, emoji: readonly { name: string }[] = []): boolean =>
  shortcode.test(typed) || emoji.some(({ name }) => name.toLowerCase().startsWith(typed.toLowerCase()))
