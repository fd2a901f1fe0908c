import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { EditorStore } from '../../composer/EditorStore.ts'
import { addOpenEditor } from '../../composer/openEditors.ts'
import { initTranslations } from '../../texts/translations.ts'
import { event } from '../../transport/event.ts'
import { AiWriteHost } from './AiWriteHost.tsx'
import { placeBeside } from './placeBeside.ts'

/** Answers every request with a stream of these words that never ends. */
function answerForever(...words: string[]) {
  const requests: unknown[] = []
  const { fetch } = window
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    if (!String(address).includes('ai.writing')) return fetch(address, init)
    requests.push(JSON.parse(String(init?.body))[0].json)
    const lines = words.map((textDelta) =>
      JSON.stringify({ json: [3, 1, [[{ type: 'text-delta', textDelta }]]] }),
    )
    const stream = new ReadableStream({
      start: (controller) => controller.enqueue(new TextEncoder().encode(`${lines.join('\n')}\n`)),
    })
    return new Response(stream, { headers: { 'content-type': 'application/jsonl' } })
  })
  return requests
}

const button = (name: string) => page.getByRole('button', { name, exact: true })

test('an answer is accepted while it is still being written, and nothing of it comes later', async () => {
  await initTranslations()
  const insertAnswer = vi.fn()
  const editorAdapter = { getValue: () => 'A note', insertAnswer, returnFocus: () => {} }
  const closeEditor = addOpenEditor(Object.assign(new EditorStore('edit'), { editorAdapter }))
  const requests = answerForever('Once ', 'more')
  await render(<AiWriteHost />)
  event.emit('aiwrite:update', { rect: new DOMRect(100, 100, 80, 20) })
  const prompt = page.getByPlaceholder('Prompt...')
  await userEvent.type(prompt, '{Enter}Go on{Enter}')
  await expect.element(page.getByText('Once more')).toBeVisible()
  expect(requests).toMatchObject([{ question: 'Go on', type: 'custom', content: 'A note' }])
  await button('Accept').click()
  expect(insertAnswer).toHaveBeenCalledWith('Once more')
  await expect.element(prompt).not.toBeVisible()

  event.emit('aiwrite:update', { rect: new DOMRect(100, 100, 80, 20) })
  await expect.element(prompt).toHaveFocus()
  await expect.element(page.getByText('Once more')).not.toBeInTheDocument()
  await button('Polish').click()
  await expect.element(page.getByText('Once more')).toBeVisible()
  await button('Stop').click()
  await expect.element(button('Stop')).not.toBeInTheDocument()
  await expect.element(page.getByText('Once more')).toBeVisible()
  await userEvent.type(prompt, '{Escape}')
  await expect.element(prompt).not.toBeVisible()

  event.emit('aiwrite:update', { rect: new DOMRect(100, 100, 80, 20) })
  await expect.element(prompt).toBeVisible()
  const closeNext = addOpenEditor(new EditorStore('edit'))
  await expect.element(prompt).not.toBeVisible()

  event.emit('aiwrite:update', { rect: new DOMRect(100, 100, 80, 20) })
  await expect.element(prompt).toBeVisible()
  closeNext()
  closeEditor()
  await expect.element(prompt).not.toBeVisible()
})

test('what was written for a note that is sent can not be accepted into the next one', async () => {
  await initTranslations()
  const editorAdapter = {
    getValue: () => 'A note',
    getSuggested: () => undefined,
    setValue: () => {},
    settleAi: () => undefined,
    takeFailedUploads: () => false,
    returnFocus: () => {},
  }
  const store = Object.assign(new EditorStore('create'), { editorAdapter })
  const closeEditor = addOpenEditor(store)
  answerForever('Once more')
  await render(<AiWriteHost />)
  const open = () => event.emit('aiwrite:update', { rect: new DOMRect(100, 100, 80, 20) })
  open()
  await button('Polish').click()
  await expect.element(page.getByText('Once more')).toBeVisible()
  await store.handleSend()
  const prompt = page.getByPlaceholder('Prompt...')
  await expect.element(prompt).not.toBeVisible()
  open()
  await expect.element(prompt).toBeVisible()
  await expect.element(button('Accept')).not.toBeInTheDocument()
  closeEditor()
})

const view = { width: 1000, height: 800 }
const panel = { width: 400, height: 300 }

test.each([
  { anchor: undefined, place: { top: 0, left: 0 } },
  { anchor: new DOMRect(100, 100, 50, 20), place: { top: 125, left: 100 } },
  { anchor: new DOMRect(900, 700, 50, 20), place: { top: 400, left: 590 } },
  { anchor: new DOMRect(-20, 250, 50, 400), place: { top: 10, left: 10 } },
])('a panel beside $anchor stands at $place', ({ anchor, place }) => {
  expect(placeBeside(anchor, panel, view)).toEqual(place)
})
