import { expect, test } from 'vitest'
import { isForbiddenError } from './aiRequests.ts'
import { conversationTitleFromText, imageContextLine, refersToImage } from './chatTexts.ts'

test.each([
  { text: '```\nlet a\n```', title: '' },
  { text: '## Hello!!', title: 'Hello' },
  { text: 'Read `this` first：\n```js\nlet a\n```\nthen *go*?!', title: 'Read this first： then go' },
  { text: '🌱'.repeat(30), title: '🌱'.repeat(24) },
  { text: `${'🌱'.repeat(23)}👩\u200D🌾`, title: '🌱'.repeat(23) },
])('a conversation that begins with $text is called "$title"', ({ text, title }) => {
  expect(conversationTitleFromText(text)).toBe(title)
})

test.each([
  { text: '把这张图改亮', refers: true },
  { text: '刚才那张照片', refers: true },
  { text: '这是我昨天写下的图', refers: false },
  { text: 'MAKE IT blue', refers: true },
  { text: 'How do I draw a horse?', refers: false },
  { text: 'How do I draw a horse?', forced: true, refers: true },
])('"$text" refers to the last image: $refers', ({ text, forced, refers }) => {
  expect(refersToImage(text, forced)).toBe(refers)
})

test.each([
  { error: { status: 403 }, forbidden: true },
  { error: new Error('Forbidden: check the key'), forbidden: true },
  { error: new Error('forbiddenness'), forbidden: false },
  { error: 'forbidden', forbidden: false },
  { error: null, forbidden: false },
])('$error is a refused key: $forbidden', ({ error, forbidden }) => {
  expect(isForbiddenError(error)).toBe(forbidden)
})

test('the history describes an image by its revised prompt', () => {
  expect(imageContextLine({ prompt: 'a cat', revisedPrompt: ' ' })).toBe(
    '[Generated image context: prompt="a cat"]',
  )
  expect(imageContextLine({ prompt: 'a cat', revisedPrompt: ' a red cat ' })).toBe(
    '[Generated image context: prompt="a cat"; revised prompt="a red cat"]',
  )
})
