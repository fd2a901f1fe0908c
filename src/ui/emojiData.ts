import type { EmojiMartData } from '@emoji-mart/data'
import all from '@emoji-mart/data/sets/15/native.json' with { type: 'json' }

const { categories, emojis }: EmojiMartData = all

const byIds = (ids: readonly string[]) =>
  ids.flatMap((id) => {
    const emoji = emojis[id]
    const native = emoji?.skins[0]?.native
    return emoji && native ? [{ ...emoji, native }] : []
  })

/** All emoji by category. */
export const emojiCategories = categories.map(({ id, emojis: ids }) => ({ id, emoji: byIds(ids) }))
export const allEmoji = emojiCategories.flatMap(({ emoji }) => emoji)
