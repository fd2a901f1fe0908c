/*
 * Tests the agent protocol's parsers on records built from small fixtures. Single events go
 * through the event schema and through `parseAndCut`; the same events are then wrapped in
 * envelopes, which must agree with them on the turn. Refused cases name a fragment of the expected
 * error. The last tests pin the limits on lifetime, bytes, nodes and depth at their exact edges.
 */
import { expect, test } from 'vitest'
import { agentEventSchema } from './agentEvent.ts'
import { parseAndCut } from './parseAndCut.ts'
import { assertEnvelopeLifetime, parseAgentEnvelope, parseAgentRelayFrame } from './relayEnvelope.ts'

/**
 * Takes one digit, as the last group must have 12 characters. The version digit is 0, which
 * `z.guid()` accepts.
 */
const id = (digit: number) => `00000000-0000-0000-0000-00000000000${digit}`
const createdAt = '2026-01-02T03:04:05.000Z'
const turn = { conversationId: 'c', turnId: 't', executorEpoch: 1 }
const digest = `sha256:${'a'.repeat(64)}`

/**
 * `more` is spread last, so it can add members such as `itemId` or replace the defaults. No
 * delivery is set here, because the schema fills it in.
 */
const event = (type: string, payload: object, more: object = {}) => ({
  ...{ protocolVersion: 1, eventId: id(1), ...turn, createdAt, visibility: 'user', sequence: 1 },
  ...{ type, payload },
  ...more,
})
const item = { itemId: id(2) }
const output = { stream: 'stdout', text: 'a', truncated: false }
const extension = { runtime: 'pi', key: 'pi.tree', title: 'Tree', data: null }
const snapshot = { text: '', final: true }

test.each<[string, object, string | true]>([
  ['a status', event('turn.status', { status: 'running' }), true],
  ['a status of an item', event('turn.status', { status: 'running' }, item), 'unrecognized_keys'],
  ['a summary of an item', event('reasoning.summary', { text: 'a' }, item), true],
  ['a summary without', event('reasoning.summary', { text: 'a' }), true],
  ['a snapshot', event('assistant.text.snapshot', snapshot, { ...item, delivery: 'durable' }), true],
  ['a snapshot that names no delivery', event('assistant.text.snapshot', snapshot, item), 'invalid_value'],
  ['output', event('command.output', output, item), true],
  [
    'cut output that is nowhere whole',
    event('command.output', { ...output, truncated: true }, item),
    'truncated output requires an artifact reference',
  ],
  ['an extension', event('harness.extension', extension, item), true],
  [
    'an extension of another harness',
    event('harness.extension', { ...extension, key: 'codex.tree' }, item),
    'extension namespace must match its harness',
  ],
  ['an extra member', event('turn.status', { status: 'running', extra: 1 }), 'unrecognized_keys'],
  [
    'a tool without a result',
    event('tool.completed', { requestId: id(3), toolName: 'a' }, item),
    'Invalid input',
  ],
  [
    'a tool that found nothing',
    event('tool.completed', { requestId: id(3), toolName: 'a', result: null }, item),
    true,
  ],
])('checks %s', (_, value, expected) => {
  // Zod's error message is its issues as JSON, so a fragment may be an issue's code, such as
  // "unrecognized_keys", or a refinement's own text.
  const { data, error } = agentEventSchema.safeParse(value)
  // `value` comes after the default, so a delivery that it names itself must survive parsing,
  // while a missing one must become "durable".
  if (expected === true) expect(data).toEqual({ delivery: 'durable', ...value })
  else expect(error?.message).toContain(expected)
})

test('cuts what is too long, and nothing else', () => {
  // The plant takes two UTF-16 units, so the text has 65,537. A cut after 65,536 would keep the
  // first half of the pair, which `cut` then drops, leaving 65,535.
  const long = event('command.output', { ...output, text: `${'a'.repeat(65_535)}🌱` }, item)
  const cut = parseAndCut(agentEventSchema, long)
  expect(cut.type === 'command.output' && cut.payload.text.length).toBe(65_535)
  // Too long in two ways: the list must lose its 101st step, and the texts must shrink from 3000
  // to 2048 units. Index 99 is the last step kept.
  const steps = Array(101).fill({ text: 'a'.repeat(3000), status: 'pending' })
  const { payload } = parseAndCut(agentEventSchema, event('plan.updated', { steps }))
  expect('steps' in payload && [payload.steps.length, payload.steps[99]?.text.length]).toEqual([100, 2048])
  // The long text is cut first, but the bad id isn't a matter of length. The next pass finds
  // nothing left to cut and throws.
  expect(() => parseAndCut(agentEventSchema, { ...long, eventId: 'x' })).toThrow('Invalid')
})

/**
 * Lives for two minutes, within the limit of five, so cases that replace one member fail for that
 * member and not for their lifetime.
 */
const header = {
  ...{ protocolVersion: 1, messageId: id(4), correlationId: id(5), sessionId: id(6) },
  ...{ transportSequence: 1, ackSequence: 0, createdAt, expiresAt: '2026-01-02T03:06:05.000Z' },
}
/**
 * Envelope and events share `turn`, so a batch is consistent until a case changes one of its
 * events.
 */
const batch = (events: object[]) => ({ ...header, ...turn, kind: 'event.batch', payload: { events } })
const status = event('turn.status', { status: 'running' })
const resolution = {
  ...{ requestId: id(7), turnId: 't', executorEpoch: 1, requestDigest: digest },
  ...{ decision: 'deny', source: 'remote', decidedAt: createdAt },
}
const start = {
  ...{ ...header, ...turn, kind: 'turn.start' },
  payload: { runtime: 'codex', executor: { kind: 'device', deviceId: id(8) }, input: ' Hello\n' },
}

// Trimming comes before the length check, so " " becomes empty and is refused.
test('sends a question without the blanks around it, and no blank one', () => {
  expect(parseAgentEnvelope(start)).toMatchObject({ payload: { input: 'Hello' } })
  expect(() => parseAgentEnvelope({ ...start, payload: { ...start.payload, input: ' ' } })).toThrow()
})

// These go through the frame parser as JSON text, like received messages. The expiry case has
// valid timestamps, so it passes the schema and fails at the lifetime check, with a life of 0 ms.
test.each<[object, string]>([
  [batch([status, { ...status, turnId: 'other' }]), 'event batch entries must match the envelope turn'],
  [
    { ...header, ...turn, kind: 'approval.resolve', payload: { ...resolution, executorEpoch: 2 } },
    'approval resolution must match the envelope turn',
  ],
  [{ ...header, ...turn, kind: 'turn.cancel', payload: { reason: 'bored' } }, 'invalid_value'],
  [{ ...start, expiresAt: createdAt }, 'agent envelope expiry must be after creation'],
  [{ ...start, extra: 1 }, 'unrecognized_keys'],
])('refuses what does not fit together', (envelope, message) => {
  expect(() => parseAgentRelayFrame(JSON.stringify(envelope))).toThrow(message)
})

test('an envelope lives for five minutes at most, and may have expired', () => {
  // From 03:04:05 to 03:09:05 is exactly 300,000 ms, which is allowed; one more millisecond is
  // not. No clock is read, so these fixed dates keep working.
  const until = (expiresAt: string) => () => assertEnvelopeLifetime({ createdAt, expiresAt })
  expect(until('2026-01-02T03:09:05.000Z')).not.toThrow()
  expect(until('2026-01-02T03:09:05.001Z')).toThrow('agent envelope lifetime exceeds limit')
})

test('reads what the relay says', () => {
  const state = { protocolVersion: 1, kind: 'relay.state', deviceOnline: true, createdAt }
  // The relay's own messages carry no expiry, so the lifetime check is skipped for them, and a
  // sequence number is an unknown member.
  expect(parseAgentRelayFrame(JSON.stringify(state))).toEqual(state)
  expect(() => parseAgentRelayFrame(JSON.stringify({ ...state, transportSequence: 1 }))).toThrow()
})

test('refuses large frames before it reads them', () => {
  const frame = (length: number, letter: string) => () => parseAgentRelayFrame(letter.repeat(length))
  // At exactly the limit the text reaches `JSON.parse`, whose SyntaxError shows that the size was
  // accepted.
  expect(frame(1_048_576, '"')).toThrow(SyntaxError)
  expect(frame(1_048_577, '"')).toThrow('agent envelope exceeds byte limit')
  // "é" has one unit but two bytes in UTF-8: 600,000 units are below the limit, their 1,200,000
  // bytes above it.
  expect(frame(600_000, 'é')).toThrow('agent envelope exceeds byte limit')
  // The array counts as a value too, so 9999 members make 10,000 nodes and 10,000 members make one
  // too many. The smaller array still fails the schema, hence the check for the message alone.
  const many = (count: number) => () => parseAgentEnvelope(Array(count).fill(1))
  expect(many(9999)).not.toThrow('node limit')
  expect(many(10_000)).toThrow('agent JSON exceeds node limit')
  // The outermost array has depth 0, so the 1 inside 32 brackets sits at depth 32, the deepest
  // allowed.
  const deep = (levels: number) => () => parseAgentRelayFrame(`${'['.repeat(levels)}1${']'.repeat(levels)}`)
  expect(deep(32)).not.toThrow('depth limit')
  expect(deep(33)).toThrow('agent JSON exceeds depth limit')
  // JSON text can't express a cycle, so this one goes to the envelope parser as an object.
  const circle: unknown[] = []
  circle.push(circle)
  expect(() => parseAgentEnvelope(circle)).toThrow('agent JSON must not contain cycles')
})
