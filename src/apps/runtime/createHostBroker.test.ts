import { expect, test } from 'vitest'
import { createHostBroker } from './createHostBroker.ts'

const release = { installationId: 'beans', releaseId: 'first', target: 'web' as const }

/** The service, which answers a call for data as the test says. */
function open(respond: (request: Request, token: string | null) => Response) {
  const calls: string[] = []
  let sessions = 0
  const broker = createHostBroker(release, {
    apiBaseUrl: 'https://quenzo.example',
    fetcher: async (address, init) => {
      const request = new Request(address, { ...init, signal: undefined })
      const { pathname, search } = new URL(request.url)
      if (pathname.endsWith('/session')) {
        sessions++
        const expiresAt = new Date(Date.now() + 60_000).toISOString()
        return Response.json({ accessToken: `qhs_${sessions}`, releaseId: 'first', expiresAt })
      }
      calls.push(
        `${request.method} ${pathname.replace('/api/extensions/data', '')}${search} ${await request.text()}`.trim(),
      )
      return respond(request, request.headers.get('authorization'))
    },
    onConfirm: (key) => key === 'sure',
  })
  let requests = 0
  async function ask(method: string, payload: object) {
    const requestId = `request-${++requests}`
    const envelope = { protocol: 1, sessionId: 'session-1', kind: 'request', requestId, method, payload }
    const answer = await broker.handle(envelope)
    if (answer?.kind !== 'response') return undefined
    return answer.ok ? answer.result : answer.error.code
  }
  return { ask, calls, countSessions: () => sessions }
}

test('an App reaches its data by the calls of the service', async () => {
  const { ask, calls, countSessions } = open(() => Response.json({ id: 'bean' }))
  expect(
    await Promise.all([
      ask('entity.update', { id: 'a/b', data: {}, baseVersion: 1 }),
      ask('state.put', { namespace: 'settings', key: 'colour', value: 'red' }),
      ask('state.delete', { namespace: 'settings', key: 'colour', baseVersion: 2 }),
      ask('entity.trash', { id: 'x'.repeat(129), baseVersion: 1 }),
    ]),
  ).toEqual([{ id: 'bean' }, { id: 'bean' }, { id: 'bean' }, 'INTERNAL'])
  expect(countSessions()).toBe(1)
  expect(calls.sort()).toEqual([
    'DELETE /state/settings/colour?baseVersion=2',
    'PATCH /entities/a%2Fb {"data":{},"baseVersion":1}',
    'PUT /state/settings/colour {"value":"red"}',
  ])
})

test('an ended session is replaced once, and a busy service says so', async () => {
  const renewed = open((_, token) =>
    token === 'Bearer qhs_1' ? new Response(null, { status: 401 }) : Response.json(1),
  )
  expect(await renewed.ask('entity.query', { typeKey: 'bean' })).toBe(1)
  const ended = open(() => new Response(null, { status: 401 }))
  expect(await ended.ask('entity.query', {})).toBe('INTERNAL')
  expect(ended.countSessions()).toBe(2)
  expect(await open(() => new Response(null, { status: 429 })).ask('entity.query', {})).toBe('RATE_LIMITED')
})

test('the page answers for itself', async () => {
  const { ask } = open(() => Response.json(1))
  expect(await ask('host.confirm', { messageKey: 'sure' })).toBe(true)
  expect(await ask('host.toast', { messageKey: 'saved' })).toBeNull()
  expect(await ask('host.toast', { messageKey: 'Saved at last!' })).toBe('INTERNAL')
  expect(await ask('host.notification', { title: ' ' })).toBe('INTERNAL')
  expect(await ask('host.notification', { title: 'a' })).toBe('unsupported')
  expect(await ask('ui.render', { view: {} })).toBe('INTERNAL')
})
