import { once } from 'node:events'
import { createServer, get } from 'node:http'
import { afterEach, expect, test, vi } from 'vitest'
import { sendEvents } from './sendEvents.ts'

afterEach(() => vi.useRealTimers())

test('an answer is written to its end, though its reader takes nothing and keeps the connection', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  let written = 0
  async function* events() {
    for (; written < 100; written++) yield { type: 'x'.repeat(1_000_000) }
  }
  let isOver = false
  const server = createServer(async (_, response) => {
    await sendEvents(events(), response, new AbortController(), { isStored: true })
    isOver = true
  }).listen(0)
  await once(server, 'listening')
  const address = server.address()
  const port = typeof address === 'object' && address ? address.port : 0
  const request = get({ port }, (response) => response.pause().on('error', () => {}))
  await once(request, 'response')
  await expect.poll(() => written).toBeGreaterThan(0)
  expect(isOver).toBe(false)
  await vi.waitFor(async () => {
    await vi.advanceTimersByTimeAsync(20_000)
    expect(isOver).toBe(true)
  })
  expect(written).toBe(100)
  server.close()
  server.closeAllConnections()
})
