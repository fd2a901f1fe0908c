import { afterAll, afterEach, expect, test, vi } from 'vitest'
import { storableFiles } from '../messages/customViewMessage.ts'
import { installViewBridge } from './installViewBridge.ts'

const { postMessage, ResizeObserver } = window
// Other files' tests may run in the same window.
afterAll(() => Object.assign(window, { postMessage, ResizeObserver }))

// In this test, the view and its host share a window.
const sent: Record<string, unknown>[] = []
Object.assign(window, {
  postMessage: (message: Record<string, unknown>) => sent.push(message),
  ResizeObserver: class {
    observe() {}
    disconnect() {}
  },
})
const bridge = installViewBridge({ viewId: 'beans', files: storableFiles })
const last = () => sent.at(-1) ?? {}

/** The page answers. */
const answer = (fields: object) =>
  window.dispatchEvent(
    new MessageEvent('message', {
      source: window.parent,
      data: { source: 'quenzo-custom-ui-host', version: 1, viewId: 'beans', ...fields },
    }),
  )

afterEach(() => vi.useRealTimers())

test('a view says that it is ready, and hears of its window', () => {
  expect(last()).toEqual({ source: 'quenzo-custom-ui', version: 1, viewId: 'beans', action: 'ready' })
  const heard = vi.fn()
  window.addEventListener('quenzo:mode', heard, { once: true })
  answer({ action: 'mode', mode: 'minimized' })
  expect(heard).toHaveBeenCalled()
  expect(document.documentElement.dataset.quenzoMode).toBe('minimized')
})

test('an answer comes in pieces, ends once, and may be a refusal', async () => {
  const pieces: string[] = []
  const generation = bridge.ai.generateStream({ prompt: 'Beans?' }, (text) => pieces.push(text))
  const { requestId } = last()
  expect(last()).toMatchObject({
    action: 'ai-generate-stream',
    prompt: 'Beans?',
    requestId: expect.stringMatching(/^ai_\d+$/),
  })
  answer({ action: 'ai-chunk', requestId, value: 'Pin' })
  answer({ action: 'ai-result', requestId, ok: true, value: { text: 'Pinto' } })
  answer({ action: 'ai-chunk', requestId, value: 'too late' })
  expect([await generation, pieces]).toEqual([{ text: 'Pinto' }, ['Pin']])

  const refused = bridge.storage.get('sorting')
  answer({ action: 'storage-result', requestId: last().requestId, ok: false })
  await expect(refused).rejects.toThrow('HOST_REQUEST_FAILED')
})

test('what nobody answers fails after its time', async () => {
  vi.useFakeTimers()
  const failure = expect(bridge.storage.get('sorting')).rejects.toThrow('HOST_TIMEOUT')
  await vi.advanceTimersByTimeAsync(3000)
  await failure
})

test('errors that nobody catches reach the page', () => {
  const rejection = Object.assign(new Event('unhandledrejection'), { reason: new Error('No beans') })
  window.dispatchEvent(rejection)
  expect(last()).toMatchObject({ action: 'failed', detail: 'No beans' })
})

test('a link opens after a press alone', () => {
  const before = sent.length
  bridge.openExternal('https://example.org')
  document.dispatchEvent(new Event('pointerup', { bubbles: true }))
  bridge.openExternal('https://example.org')
  expect(sent).toHaveLength(before)
})

test('files are sent one after the other, with a pause after each that fits its size', async () => {
  const photo = new File([new Uint8Array(500_000)], 'bean.jpg', { type: 'image/jpeg' })
  const count = () => sent.filter(({ action }) => action === 'asset-upload').length
  const start = performance.now()
  const uploads = [0, 1, 2].map(() => bridge.assets.upload(photo, 'bean'))
  const confirm = () => answer({ action: 'asset-result', requestId: last().requestId, ok: true, value: {} })
  await vi.waitFor(() => expect(count()).toBe(1))
  await new Promise((resolve) => setTimeout(resolve, 250))
  expect(count()).toBe(1)
  for (const index of [0, 1, 2]) {
    await vi.waitFor(() => expect(count()).toBe(index + 1))
    confirm()
    await uploads[index]
  }
  expect(performance.now() - start).toBeGreaterThan(2 * 200)
})

test('files that the page never takes are refused at once, and hold up no other', async () => {
  const upload = (size: number, type: string) =>
    bridge.assets.upload(new Blob([new Uint8Array(size)], { type }), 'bean')
  await expect(upload(storableFiles.mostBytes + 1, 'image/png')).rejects.toThrow('ASSET_TOO_LARGE')
  await expect(upload(9, 'image/heic')).rejects.toThrow('ASSET_TYPE_UNSUPPORTED')
  const before = sent.length
  const taken = upload(9, 'image/png')
  await vi.waitFor(() => expect(sent).toHaveLength(before + 1))
  answer({ action: 'asset-result', requestId: last().requestId, ok: true, value: {} })
  await taken
})

test('a widget needs an element, and ends once', () => {
  expect(() => bridge.hostWidgets.mount('capture-editor', {} as Element)).toThrow(
    'HOST_WIDGET_ELEMENT_REQUIRED',
  )
  const widget = bridge.hostWidgets.mount('capture-editor', document.body)
  widget.setInteractive(false)
  expect(last()).toMatchObject({ operation: 'upsert', interactive: false, rect: { x: 0 } })
  widget.dispose()
  const ended = sent.length
  widget.dispose()
  widget.update()
  expect(sent).toHaveLength(ended)
  expect(last()).toMatchObject({ operation: 'remove' })
})
