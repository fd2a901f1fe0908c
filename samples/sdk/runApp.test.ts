import { afterEach, expect, test, vi } from 'vitest'
import type { AppNode } from './nodes.ts'
import { type App, runApp } from './runApp.ts'

afterEach(() => vi.unstubAllGlobals())

interface Request {
  kind: string
  requestId: string
  method: string
  payload: { key: string; value?: unknown; baseVersion?: number; view: DrawnView }
}

interface DrawnNode {
  id: string
  onPress?: string
  children?: DrawnNode[]
}

interface DrawnView {
  revision: number
  root: DrawnNode
}

/** Starts an App with a host that keeps settings, and refuses to replace a value that the App has not seen. */
async function startApp() {
  const stored = new Map<string, { value: unknown; version: number }>()
  let hear: (event: object) => void = () => {}
  const tell = (data: object) => hear({ data })

  function answer({ method, payload: { key, value, baseVersion } }: Request) {
    if (method === 'ui.render') return { ok: true, result: null }
    const before = stored.get(key)
    if (method === 'state.get') return { ok: true, result: before ?? null }
    if (baseVersion !== before?.version)
      return { ok: false, error: { code: 'VERSION_CONFLICT', message: '' } }
    stored.set(key, { value, version: (before?.version ?? 0) + 1 })
    return { ok: true, result: null }
  }
  vi.stubGlobal('addEventListener', (_: string, listener: typeof hear) => {
    hear = listener
  })
  const send = vi.fn(async (message: Request) => {
    await Promise.resolve()
    if (message.kind === 'request')
      tell({ kind: 'response', requestId: message.requestId, ...answer(message) })
  })
  vi.stubGlobal('postMessage', send)
  const app = await new Promise<App>((resolve) => {
    runApp({ open: resolve })
    tell({
      kind: 'event',
      event: 'runtime.activate',
      sessionId: 's',
      payload: { locale: 'en', messages: {} },
    })
    tell({ kind: 'request', requestId: 'r', payload: { commandId: 'open' } })
  })
  async function draw(root: AppNode): Promise<DrawnView> {
    await app.render(root)
    return send.mock.lastCall?.[0].payload.view as DrawnView
  }
  /** Presses the button that stands first. */
  function press({ revision, root }: DrawnView) {
    const first = ({ onPress, children = [] }: DrawnNode): string | undefined =>
      onPress ?? children.map(first).find(Boolean)
    tell({ kind: 'event', event: 'ui.event', payload: { revision, eventId: first(root), name: 'press' } })
  }
  return { app, send, draw, press }
}

test('a setting can be kept again and again, also twice at once', async () => {
  const { app } = await startApp()
  expect(await app.setting('colour')).toBeUndefined()
  await Promise.all([app.keep('colour', 'red'), app.keep('colour', 'green')])
  await app.keep('colour', 'blue')
  expect(await app.setting('colour')).toBe('blue')
})

test.each([
  ['thrown', () => JSON.parse('{')],
  ['rejected', () => Promise.reject(new SyntaxError('Expected a name'))],
])('an error of a button, %s, is told to the page and ends nothing', async (_, onPress) => {
  const { send, draw, press } = await startApp()
  press(await draw({ type: 'button', label: 'Save', onPress }))
  const failure = { event: 'app.failed', payload: expect.stringMatching(/^Expected/) }
  await vi.waitFor(() => expect(send).toHaveBeenLastCalledWith(expect.objectContaining(failure)))
})

/** A list of cards, each with a button. */
const cards = (names: string[], onPress: (name: string) => void): AppNode => ({
  type: 'stack',
  children: names.map((name) => ({
    type: 'inline',
    id: name,
    children: [{ type: 'button', label: 'Done', onPress: () => onPress(name) }],
  })),
})

test('a press is for the card that people have read, though another one has taken its place since', async () => {
  const { draw, press } = await startApp()
  const onPress = vi.fn()
  const read = await draw(cards(['walk'], onPress))
  await draw(cards(['swim', 'walk'], onPress))
  press(read)
  expect(onPress.mock.calls).toEqual([['walk']])
})

test('a second press that was on its way does what people have read, not the opposite', async () => {
  const { draw, press } = await startApp()
  const onPress = vi.fn()
  const read = await draw({ type: 'button', label: 'Mark', onPress: () => onPress('marked') })
  press(read)
  await draw({ type: 'button', label: 'Done', onPress: () => onPress('unmarked') })
  press(read)
  expect(onPress.mock.calls).toEqual([['marked'], ['marked']])
})

test('an App that has much to say waits between: the host would end it', async () => {
  const { app, send } = await startApp()
  vi.useFakeTimers()
  const asked = Promise.all(Array.from({ length: 250 }, () => app.setting('colour')))
  await vi.advanceTimersByTimeAsync(9000)
  expect(send.mock.calls.length).toBeLessThan(200)
  await vi.advanceTimersByTimeAsync(2000)
  expect(await asked).toHaveLength(250)
  vi.useRealTimers()
})
