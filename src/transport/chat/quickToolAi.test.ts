import { expect, test } from 'vitest'
import { fakeService, jsonAnswer } from '../testService.ts'
import { pickQuickToolRuntime, runCloudCommand } from './quickToolAi.ts'

const path = '/api/ai/command'

const run = (onText = (_text: string) => {}) =>
  runCloudCommand({
    instruction: 'Translate',
    selectedText: 'Hallo',
    preferredLocale: 'en',
    signal: new AbortController().signal,
    onText,
  })

const stream = (...events: object[]) =>
  new Response(events.map((event) => `data: ${JSON.stringify(event)}\n\n`).join(''))

const said = (delta: string) => ({ type: 'text-delta', id: 't', delta })

test('a text is answered as it grows, without a document', async () => {
  const requests = fakeService({ [path]: async () => stream(said(' Hel'), said('lo\n'), { type: 'finish' }) })
  const texts: string[] = []
  expect(await run((text) => texts.push(text))).toBe('Hello')
  expect(texts).toEqual(['Hel', 'Hello'])
  expect(requests[0]?.body).toMatchObject({
    ctx: { toolName: 'generate' },
    editorContext: { selectedText: 'Hallo' },
  })
})

test('a refusal keeps its code, and an error in the answer its words', async () => {
  fakeService({ [path]: async () => jsonAnswer({ error: 'chat_not_configured' }, 503) })
  await expect(run()).rejects.toMatchObject({ status: 503, code: 'chat_not_configured' })
  fakeService({ [path]: async () => stream(said('Hel'), { type: 'error', errorText: 'No power' }) })
  await expect(run()).rejects.toThrow('No power')
})

test.each([
  ['"codex"', true, 'codex'],
  ['codex', true, 'codex'],
  ['"cloud"', true, 'account'],
  [null, true, 'account'],
  ['"codex"', false, 'account'],
] as const)('the stored choice %s with a desktop bridge (%s) runs on: %s', (stored, hasBridge, runtime) => {
  expect(pickQuickToolRuntime(stored, hasBridge)).toBe(runtime)
})
