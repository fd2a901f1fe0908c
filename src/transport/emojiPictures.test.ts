import { afterEach, expect, test, vi } from 'vitest'
import { emojiFromUnified, emojiToUnified, fluentEmojiUrl, twitterEmojiUrl } from './emojiPictures.ts'

afterEach(() => vi.unstubAllEnvs())

test.each([
  ['❤️', '2764-fe0f'],
  ['👩‍🌾', '1f469-200d-1f33e'],
])('%s is %s, and back', (emoji, code) => {
  expect(emojiToUnified(emoji)).toBe(code)
  expect(emojiFromUnified(code)).toBe(emoji)
})

test('pictures lie beside the page, unless the build names other hosts', () => {
  expect([fluentEmojiUrl('2764-FE0F'), twitterEmojiUrl('2764-FE0F')]).toEqual([
    '/emoji/2764-fe0f.svg',
    undefined,
  ])
  vi.stubEnv('VITE_EMOJI_PICTURES', 'https://pictures.example/flat')
  vi.stubEnv('VITE_EMOJI_FALLBACK_PICTURES', 'https://pictures.example/64')
  expect(fluentEmojiUrl('2764-FE0F')).toBe('https://pictures.example/flat/2764-fe0f.svg')
  expect(twitterEmojiUrl('2764-FE0F')).toBe('https://pictures.example/64/2764-fe0f.png')
})
