import emojis from 'emojilib/simplemap.json' with { type: 'json' }

const characters = new Map(Object.entries(emojis))
const shortcode = /:(\+1|-1|[\w-]+):/g

/** Reads ":smile:" as its emoji. A name that nobody gave an emoji stays as it was typed. */
export const replaceEmojiNames = (text: string): string =>
  text.includes(':') ? text.replace(shortcode, (typed, name: string) => characters.get(name) ?? typed) : text
