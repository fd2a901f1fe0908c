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

test('pictures come from the hosts that the client was built with', () => {
  expect(fluentEmojiUrl('2764')).toBeUndefined()
  vi.stubEnv('VITE_EMOJI_PICTURES', 'https://pictures.example/flat')
  vi.stubEnv('VITE_EMOJI_FALLBACK_PICTURES', 'https://pictures.example/64')
  expect(fluentEmojiUrl('2764-FE0F')).toBe('https://pictures.example/flat/2764-fe0f.svg')
  expect(twitterEmojiUrl('2764-FE0F')).toBe('https://pictures.example/64/2764-fe0f.png')
})
