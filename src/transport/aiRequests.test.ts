import { expect, test, vi } from 'vitest'
import { fetchChatModels, generateImage, transcribeRecording } from './aiRequests.ts'

function answerWith(body: BodyInit | null, status = 200) {
  const headers = { 'content-type': 'application/json' }
  const fetched = vi.fn(
    async (_address: string, _options: RequestInit) => new Response(body, { status, headers }),
  )
  vi.stubGlobal('fetch', fetched)
  return () => fetched.mock.calls.at(-1)?.[1].body
}

test.each([
  ['audio/mp4;codecs=mp4a.40.2', 'recording.m4a'],
  ['audio/ogg;codecs=opus', 'recording.ogg'],
  ['audio/webm', 'recording.webm'],
  ['', 'recording.webm'],
])('a recording of type "%s" is uploaded as %s', async (type, name) => {
  const sent = answerWith('{"text":"Hello"}')
  expect(await transcribeRecording(new Blob(['sound'], { type }))).toBe('Hello')
  const body = sent()
  expect(body instanceof FormData && body.get('file')).toMatchObject({ name })
})

test('an image is stored only on request', async () => {
  const sent = answerWith('{}')
  await generateImage('a cat')
  expect(sent()).toBe('{"prompt":"a cat"}')
  await generateImage('a cat', { persist: true })
  expect(sent()).toBe('{"prompt":"a cat","persist":true}')
})

test.each([
  { body: '{"message":"Too many pictures today"}', says: 'Too many pictures today' },
  { body: '{"message":""}', says: 'image generation failed (429)' },
  { body: 'Busy', says: 'image generation failed (429)' },
  { body: 'null', says: 'image generation failed (429)' },
])('an error response with $body throws "$says"', async ({ body, says }) => {
  answerWith(body, 429)
  await expect(generateImage('a cat')).rejects.toThrow(says)
})

test('a failed catalog request names the status', async () => {
  answerWith('{}', 503)
  await expect(fetchChatModels()).rejects.toThrow('chat model catalog failed (503)')
})
