/*
 * Checks how data from outside enters the developer connection: the session list of the local
 * service, the pairing link and the messages of the developer tools. The discovery test replaces
 * the global `fetch`, so no service has to run. The other two tests call the parsers directly,
 * changing one detail of a valid input at a time so that a refusal can be traced to that detail.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { DEV_MESSAGE_LIMIT, parseDevMessage } from '../../../contracts/apps/development/devMessages.ts'
import { discoverDevSessions, sameDevSessions } from './discoverDevSessions.ts'
import { buildPairingHash, parsePairingHash } from './pairing.ts'
import { testSnapshot } from './testSnapshot.ts'

// Puts the real `fetch` back, as a stub would otherwise last into the next test.
afterEach(() => vi.unstubAllGlobals())

/**
 * Valid as it stands. The token has 32 characters, and the tests below derive their bad variants
 * from this object.
 */
const session = {
  appId: 'org.example.beans',
  sessionId: 'session-1',
  pairingToken: 'x'.repeat(32),
  transport: 'ws://127.0.0.1:4000',
}

const answerWith = (body: unknown, status = 200) =>
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(body), { status }))

test('one session that makes no sense empties the whole list', async () => {
  answerWith({ version: 1, apps: [session] })
  expect(await discoverDevSessions()).toEqual([session])
  // Each variant is sent next to a valid session. The expected empty list shows that the valid one
  // is not kept on its own.
  for (const changes of [
    { transport: 'wss://127.0.0.1:4000' },
    { transport: 'ws://192.168.0.2:4000' },
    { transport: 'ws://ann@localhost:4000' },
    { extra: true },
  ]) {
    answerWith({ version: 1, apps: [session, { ...session, ...changes }] })
    expect(await discoverDevSessions(), JSON.stringify(changes)).toEqual([])
  }
  answerWith({ version: 2, apps: [session] })
  expect(await discoverDevSessions()).toEqual([])
  answerWith({ version: 1, apps: [session] }, 500)
  expect(await discoverDevSessions()).toEqual([])
  // A changed token alone must count as a difference, because the link to the workspace contains
  // it.
  expect(sameDevSessions([session], [{ ...session, pairingToken: 'y'.repeat(32) }])).toBe(false)
})

test('a link leads to the same session again, and to this machine alone', () => {
  // The URL parser adds the final slash, so the transport comes back slightly different from the
  // one in `session`.
  const transport = 'ws://127.0.0.1:4000/'
  expect(parsePairingHash(buildPairingHash(session))).toEqual({ ...session, transport })
  const parse = (changes: object) => () => parsePairingHash(buildPairingHash({ ...session, ...changes }))
  const loopback = 'Developer transport must use a loopback WebSocket'
  expect(parse({ transport: 'ws://192.168.0.2/' })).toThrow(loopback)
  // This host merely starts with `localhost`, so comparing the beginning of the name would not be
  // enough.
  expect(parse({ transport: 'ws://localhost.example/' })).toThrow(loopback)
  expect(parse({ pairingToken: 'x'.repeat(31) })).toThrow('Invalid developer pairing details')
  // Without a transport, `new URL` throws before the loopback check is reached.
  expect(() => parsePairingHash('#session=1')).toThrow()
})

test('only whole and sensible messages are read', () => {
  const status = { protocol: 1, kind: 'status', sessionId: 'session-1', sequence: 0, status: 'paired' }
  expect(parseDevMessage(JSON.stringify(status))).toEqual({ ...status, diagnostics: [] })
  // Spaces after the JSON change its length but not its meaning, so exactly the limit passes and
  // one character more fails.
  const padded = (length: number) => {
    const text = JSON.stringify(status)
    return text + ' '.repeat(length - text.length)
  }
  expect(parseDevMessage(padded(DEV_MESSAGE_LIMIT))).toMatchObject(status)
  expect(() => parseDevMessage(padded(DEV_MESSAGE_LIMIT + 1))).toThrow('exceeds the size limit')

  // From here on the parser gets objects instead of text, which it reads as well.
  expect(parseDevMessage(testSnapshot(1))).toMatchObject({ kind: 'snapshot', sequence: 1 })
  for (const [snapshot, message] of [
    [testSnapshot(0), ''],
    [testSnapshot(1, { appId: 'org.example.peas' }), 'snapshot App ID mismatch'],
    [testSnapshot(1, {}, { target: 'desktop' }), 'snapshot target is not declared'],
    [testSnapshot(1, {}, { resourceFiles: {} }), 'compiled resource body is missing'],
    [{ ...status, diagnostics: [{ severity: 'error', code: 'A', message: 'B', line: 0 }] }, ''],
    [{ ...status, kind: 'hello' }, ''],
  ] as const) {
    expect(() => parseDevMessage(snapshot)).toThrow(message)
  }
})
