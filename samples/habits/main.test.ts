import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Habit } from './habit.ts'

beforeEach(() => {
  vi.resetModules()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

interface Node {
  text?: string
  label?: string
  title?: string
  onPress?: string
  onChange?: string
  children?: Node[]
}

interface Request {
  kind: string
  requestId: string
  method: string
  payload: {
    id: string
    typeKey: string
    idempotencyKey: string
    data: Habit
    baseVersion: number
    view: { root: Node }
  }
}

/** Opens the App on a device. The service keeps `records`, which other devices change too. */
async function openHabits(now: Date) {
  vi.setSystemTime(now)
  const service = { isReached: true }
  const records = [
    { id: 'walk', version: 1, trashedAt: null, data: { name: 'Walk', goal: 3, days: ['2026-12-31'] } },
  ]
  let page: Node = {}
  let hear: (event: object) => void = () => {}
  const tell = (data: object) => hear({ data })

  function answer({ method, payload }: Request) {
    const { id, data, baseVersion } = payload
    if (method === 'ui.render') page = payload.view.root
    else if (!service.isReached && method !== 'host.confirm') throw new Error('lost')
    if (method === 'entity.query') return { items: structuredClone(records), nextCursor: null }
    if (method === 'entity.create') {
      records.unshift({ id: payload.idempotencyKey, version: 1, trashedAt: null, data })
    }
    if (method !== 'entity.update') return null
    const record = records.find((other) => other.id === id)
    if (record?.version !== baseVersion) throw new Error('changed elsewhere')
    return structuredClone(Object.assign(record, { data, version: baseVersion + 1 }))
  }
  vi.stubGlobal('addEventListener', (_: string, listener: typeof hear) => {
    hear = listener
  })
  vi.stubGlobal('postMessage', async (message: Request) => {
    await Promise.resolve()
    if (message.kind !== 'request') return
    const response = { kind: 'response', requestId: message.requestId }
    try {
      tell({ ...response, ok: true, result: answer(message) })
    } catch {
      tell({ ...response, ok: false, error: { code: 'INTERNAL', message: '' } })
    }
  })
  await import('./main.ts')
  tell({ kind: 'event', event: 'runtime.activate', sessionId: 's', payload: { locale: 'en', messages: {} } })
  tell({ kind: 'request', requestId: 'r', payload: { commandId: 'open' } })
  await vi.advanceTimersByTimeAsync(100)

  const nodes = (node = page): Node[] => [node, ...(node.children ?? []).flatMap(nodes)]
  const words = () => nodes().flatMap(({ text, label, title }) => text ?? label ?? title ?? [])
  async function use(words: string, value?: string) {
    const found = nodes().find(({ label }) => label === words)
    const eventId = value === undefined ? found?.onPress : found?.onChange
    tell({ kind: 'event', event: 'ui.event', payload: { eventId, value } })
    await vi.advanceTimersByTimeAsync(300)
  }
  return { service, records, words, use }
}

test('a habit is about today, also if the App stays open overnight', async () => {
  const { records, words, use } = await openHabits(new Date(2026, 11, 31, 23, 59, 59, 500))
  expect(words()).toContain('done')
  await vi.advanceTimersByTimeAsync(450)
  await use('done')
  expect(words()).toContain('mark')
  await use('mark')
  expect(records[0]?.data.days).toEqual(['2026-12-31', '2027-01-01'])
  expect(words()).toContain('done')
  await vi.advanceTimersByTimeAsync(24 * 3_600_000)
  expect(words()).toContain('mark')
})

test('what people do while the service is out of reach is saved beside what another device has done meanwhile', async () => {
  const { service, records, words, use } = await openHabits(new Date(2027, 0, 2, 12))
  service.isReached = false
  await use('mark')
  await use('new', 'Read')
  await use('add')
  expect(words()).toEqual(expect.arrayContaining(['failed', 'done', 'Read']))
  const days = ['2026-12-31', '2027-01-01', '2027-01-02']
  records[0] = { id: 'walk', version: 3, trashedAt: null, data: { name: 'Walking', goal: 3, days } }
  service.isReached = true
  await vi.advanceTimersByTimeAsync(1000)
  expect(records.map(({ data }) => data)).toEqual([
    { name: 'Read', goal: 7, days: [] },
    { name: 'Walking', goal: 3, days },
  ])
  expect(words()).toContain('Walking')
  expect(words()).not.toContain('failed')
})

test('a mark that could not be saved is tried again, also if people nearly delete the habit', async () => {
  const { service, records, words, use } = await openHabits(new Date(2027, 0, 2, 12))
  service.isReached = false
  await use('mark')
  await use('details')
  // The stand-in answers the question with no.
  await use('delete')
  expect(words()).toContain('failed')
  service.isReached = true
  await vi.advanceTimersByTimeAsync(1000)
  expect(records[0]?.data.days).toContain('2027-01-02')
})
