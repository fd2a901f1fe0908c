import { expect, test } from 'vitest'
import { emojiToUnified, fluentEmojiUrl } from '../../src/transport/emojiPictures.ts'
import { allEmoji } from '../../src/ui/emojiData.ts'
import { drawEmoji } from './emojiPictures.ts'

const files = drawEmoji()
const hasFile = (emoji: string) => files.has(`${emojiToUnified(emoji)}.svg`)

test('the client asks for the picture of each emoji that has one, and for no other', () => {
  const asksFor = (emoji: string) => fluentEmojiUrl(emojiToUnified(emoji)) !== undefined
  expect(allEmoji.filter(({ native }) => asksFor(native) !== hasFile(native))).toEqual([])
})

test.each(['❤', '👉🏽', '👩🏽‍💻', '👩🏽‍⚕', '#⃣'])('%s has a picture', (emoji) => {
  expect(hasFile(emoji)).toBe(true)
})
