import { expect, test } from 'vitest'
import type { AiDataPart } from '../../../contracts/ai/editorCommand.ts'
import { type AiChatRequest, type AiTransport, answerText, createAiChat } from './AiChat.ts'

const place = { toolName: null }

/** A chat whose requests are answered by the test. */
function openChat() {
  const requests: AiChatRequest[] = []
  const parts: AiDataPart[] = []
  const answers: ((event: object | undefined) => void)[] = []
  const transport: AiTransport = async (request, signal) => {
    requests.push(request)
    const { readable, writable } = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>()
    const writer = writable.getWriter()
    signal.addEventListener('abort', () => writer.abort(signal.reason).catch(() => {}))
    answers.push((event) => {
      const line = new TextEncoder().encode(`data: ${JSON.stringify(event)}\n\n`)
      void (event ? writer.write(line) : writer.close()).catch(() => {})
    })
    return readable
  }
  const onData = (part: AiDataPart) => parts.push(part)
  const states: string[] = []
  let chat = createAiChat({
    id: 'editor',
    transport,
    onData,
    onChange: (next) => {
      chat = next
      if (states.at(-1) !== next.status) states.push(next.status)
    },
  })
  const answer = (...events: (object | undefined)[]) => {
    for (const event of events) answers.at(-1)?.(event)
  }
  return { requests, parts, states, answer, chat: () => chat }
}

const said = (delta: string) => ({ type: 'text-delta', id: 't', delta })

test('an answer grows, is asked for again, and keeps what it says beside its text', async () => {
  const { requests, parts, states, answer, chat } = openChat()
  const first = chat().sendMessage('Go on', place)
  answer({ type: 'start', messageId: 'a1' }, { type: 'text-start', id: 't' }, said('Once '), said('more'))
  answer({ type: 'data-toolName', data: 'edit', transient: true }, { type: 'unknown' }, undefined)
  await first
  expect(answerText(chat())).toBe('Once more')
  expect(parts).toMatchObject([{ type: 'data-toolName', data: 'edit' }])
  expect(states).toEqual(['submitted', 'streaming', 'ready'])

  const again = chat().regenerate(place)
  expect(answerText(chat())).toBe('')
  answer(said('Twice'), undefined)
  await again
  expect(requests[1]).toMatchObject({ trigger: 'regenerate-message', messageId: 'a1' })
  expect(requests[1]?.messages).toHaveLength(1)
  expect(chat().messages).toHaveLength(2)
})

test('a stopped answer stays as it is, and a failed one says why', async () => {
  const { answer, chat } = openChat()
  const stopped = chat().sendMessage('Go on', place)
  answer(said('Half'))
  await expect.poll(() => answerText(chat())).toBe('Half')
  chat().stop()
  answer(said(' and more'))
  await stopped
  expect(chat()).toMatchObject({ status: 'ready' })
  expect(answerText(chat())).toBe('Half')

  const failed = chat().sendMessage('Go on', place)
  answer(said('Half'), { type: 'error', errorText: 'No power' })
  await failed
  expect(chat()).toMatchObject({ status: 'error', error: { message: 'No power' } })
  expect(answerText(chat())).toBe('Half')
  chat().setMessages([])
  expect(chat()).toMatchObject({ status: 'ready', error: undefined })

  const cutOff = chat().sendMessage('Go on', place)
  answer(said('Half'), { type: 'finish', finishReason: 'length' }, undefined)
  await cutOff
  expect(chat()).toMatchObject({ status: 'ready', brokenOff: 'cut off' })

  const refused = chat().sendMessage('Correct it', place)
  answer(said('Half'), { type: 'finish', finishReason: 'length' }, { type: 'error', errorText: 'Too long' })
  await refused
  expect(chat()).toMatchObject({ status: 'error', brokenOff: 'cut off' })
})

test('a new question ends the one before it', async () => {
  const { answer, chat } = openChat()
  const first = chat().sendMessage('One', place)
  answer(said('An old answer'))
  const second = chat().sendMessage('Two', place)
  await first
  expect(chat().status).toBe('submitted')
  answer(said('A new answer'), undefined)
  await second
  expect(answerText(chat())).toBe('A new answer')
})
