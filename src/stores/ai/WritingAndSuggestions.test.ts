import { expect, test, vi } from 'vitest'
import { event } from '../../transport/event.ts'
import { fakeService } from '../../transport/testService.ts'
import { DialogStore } from '../DialogStore.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { AiStore } from './AiStore.ts'
import { whileThinking } from './chooseEmoji.tsx'
import { withTags } from './chooseTags.tsx'

/** Answers requests in the pieces that the test sends. */
function answerInPieces() {
  const answers: WritableStreamDefaultWriter<Uint8Array>[] = []
  vi.stubGlobal('fetch', async (_address: string, { signal }: RequestInit) => {
    const { readable, writable } = new TransformStream<Uint8Array, Uint8Array>()
    const writer = writable.getWriter()
    signal?.addEventListener('abort', () => void writer.abort(signal.reason).catch(() => {}))
    answers.push(writer)
    return new Response(readable, { headers: { 'content-type': 'application/jsonl' } })
  })
  /** Resolves with functions for the next request. */
  return async () => {
    const writer = await vi.waitFor(() => answers.shift() ?? Promise.reject(new Error('No request')))
    const send = (json: unknown) =>
      void writer.write(new TextEncoder().encode(`${JSON.stringify({ json })}\n`)).catch(() => {})
    send({ 0: [[0], [null, 0, 0]] })
    send([0, 0, [[{ result: 0 }], ['result', 0, 1]]])
    return {
      say: (textDelta: string) => send([3, 1, [[{ type: 'text-delta', textDelta }]]]),
      fail: (name: string) => send([3, 1, [[{ type: 'error', error: { name } }]]]),
      end: () => void writer.close(),
    }
  }
}

test('a text grows, then waits for its decision', async () => {
  const ai = RootStore.Get(AiStore)
  const focus = vi.fn()
  event.on('editor:focus', focus)
  const nextRequest = answerInPieces()
  ai.writeQuestion = 'Go on'
  const written = ai.writeStream('custom', 'A note')
  const { say, end } = await nextRequest()
  say('Once ')
  await vi.waitFor(() => expect(ai.writingResponseText).toBe('Once '))
  expect(ai).toMatchObject({ isLoading: true, isWriting: true })
  say('more')
  end()
  await written
  expect(ai).toMatchObject({ writingResponseText: 'Once more', isLoading: false, isWriting: true })
  expect([ai.writeQuestion, focus.mock.calls.length]).toEqual(['', 1])
})

test.each([
  ['chosen in the assistant', ['usual', 'at-home'], 'at-home'],
  ['of this account, if another one has chosen its own here', ['usual'], 'usual'],
])('a note goes to the model %s', async (_, ids, asked) => {
  const models = ids.map((id) => ({ id, label: id, name: id }))
  const requests = fakeService({ '/api/chat/models': { models, defaultModelId: 'usual' } })
  const ai = RootStore.Get(AiStore)
  event.emit('user:signout')
  ai.selectedChatModel.save('at-home')
  await ai.autoTag.call('1', 'A secret')
  await ai.autoEmoji.call('1', 'secret')
  await ai.writeStream('polish', 'A secret')
  const sent = requests.filter(({ body }) => body)
  expect(sent).toHaveLength(3)
  for (const { body } of sent) expect(JSON.stringify(body)).toContain(`"modelId":"${asked}"`)
  ai.forgetAnswer()
})

test('the next wish, typed while the model writes, stays with the focus', async () => {
  const ai = RootStore.Get(AiStore)
  const focus = vi.fn()
  event.on('editor:focus', focus)
  const nextRequest = answerInPieces()
  ai.writeQuestion = 'Go on'
  const written = ai.writeStream('custom', 'A note')
  const { end } = await nextRequest()
  ai.writeQuestion = 'And shorter'
  end()
  await written
  expect([ai.writeQuestion, focus.mock.calls.length]).toEqual(['And shorter', 0])
  ai.forgetAnswer()
  expect(ai.writeQuestion).toBe('And shorter')
  ai.writeQuestion = ''
})

test('a new request ends the one before it, and a failure keeps what was written', async () => {
  const ai = RootStore.Get(AiStore)
  const nextRequest = answerInPieces()
  const first = ai.writeStream('expand', 'A note')
  const expanding = await nextRequest()
  const second = ai.writeStream('polish', 'A note')
  expanding.say('Old words')
  await first
  const polishing = await nextRequest()
  polishing.say('New')
  await vi.waitFor(() => expect(ai.writingResponseText).toBe('New'))
  polishing.fail('No power')
  await second
  expect(ai).toMatchObject({ writingResponseText: 'New', isLoading: false, isWriting: false })
})

test.each([
  ['text', false, 'text\n\n#a #b'],
  ['text', true, '#a #b\n\ntext'],
  ['---\ntitle: x\n---\ntext', true, '---\ntitle: x\n---\n#a #b\n\ntext'],
])('tags for %j before it: %s', (text, isBefore, tagged) => {
  expect(withTags(text, ['#a', '#b'], isBefore)).toBe(tagged)
})

test('the message about a model that thinks waits for the dialog with the answer, but not above another one', async () => {
  const remove = vi.spyOn(RootStore.Get(ToastPlugin), 'remove')
  expect(await whileThinking(async () => '#garden')).toBe('#garden')
  expect(remove).not.toHaveBeenCalled()
  DialogStore.show({ content: 'Edit note' })
  await vi.waitFor(() => expect(remove).toHaveBeenCalledOnce())
  DialogStore.close()
})
