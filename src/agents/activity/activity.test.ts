import { expect, test } from 'vitest'
import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import { buildActivityRows, diffStats } from './buildActivityRows.ts'
import { foldAgentEvents } from './foldAgentEvents.ts'
import { formatActivityDuration } from './formatActivityDuration.ts'
import { readAgentAnswer } from './readAgentAnswer.ts'

let count = 0
const event = (type: string, payload: object, itemId?: string): StoredAgentEvent => ({
  ...{ type, itemId, eventId: `event-${++count}`, visibility: 'user' },
  ...{ createdAt: '2026-01-02T03:04:05.000Z', payload: { ...payload } },
})
const delta = (text: string, itemId: string) => event('assistant.text.delta', { delta: text }, itemId)

test('words that a command interrupts stay one text, and what belongs together one group', () => {
  const [started, ended] = [
    event('tool.started', { requestId: 'r', toolName: 'search' }, 't'),
    event('tool.completed', { requestId: 'r', result: 1 }, 't'),
  ]
  const hidden: StoredAgentEvent = { ...event('command.started', {}, 'x'), visibility: 'private' }
  const items = foldAgentEvents([
    delta('Hel', 'a'),
    started,
    hidden,
    delta('lo', 'a'),
    delta('Bye', 'b'),
    ended,
  ])
  expect(items).toMatchObject([
    { kind: 'text', text: 'Hello' },
    { kind: 'activity', events: [started, ended] },
    { kind: 'text', text: 'Bye' },
  ])
})

test('the last words are the answer, the ones before are progress', () => {
  const events = [
    delta('Looking', 'a'),
    event('command.started', { displayCommand: 'ls' }, 'c'),
    { ...event('command.started', { displayCommand: 'whoami' }, 'd'), visibility: 'private' as const },
    delta('Done', 'b'),
  ]
  const answer = readAgentAnswer('Looking\n\nDone', events)
  expect(answer.text).toBe('Done')
  expect(buildActivityRows(answer.events)).toMatchObject([
    { kind: 'commentary', detail: 'Looking' },
    { kind: 'command', summary: 'ls' },
  ])
})

test('each thing is one row, however many events tell of it', () => {
  const rows = buildActivityRows([
    event('command.output', { text: 'too early' }, 'c'),
    event('command.started', { displayCommand: 'ls', cwd: '/home' }, 'c'),
    event('command.output', { text: 'a' }, 'c'),
    event('command.completed', { outcome: 'timeout' }, 'c'),
    event('tool.progress', { requestId: 'r', message: 'half' }, 't'),
    event('plan.updated', {
      steps: [
        { text: 'One', status: 'completed' },
        { text: 'Two', status: 'pending' },
      ],
    }),
    event('approval.requested', { request: { requestId: 'q', toolName: 'rm', target: 'a.txt' } }, 'q1'),
    event('approval.resolved', { requestId: 'q', decision: 'deny' }, 'q1'),
    event('turn.status', { status: 'failed', message: 'Oh' }),
    event('turn.status', { status: 'running' }),
  ])
  expect(
    rows.map(({ kind, title, summary, detail, status }) => [kind, title, summary, detail, status]),
  ).toEqual([
    ['command', 'command', 'ls', 'cwd: /home\n\na', 'failed'],
    ['tool', 'tool', undefined, 'half', 'running'],
    ['plan', 'plan', undefined, '• One\n○ Two', 'completed'],
    ['approval', 'rm', 'a.txt', '', 'failed'],
    ['notice', 'failed', 'Oh', '', 'failed'],
  ])
})

test('a request that was denied as nobody had answered in time says so', () => {
  const titles = (expiresAt: string) =>
    buildActivityRows([
      event('approval.requested', { request: { requestId: 'q', toolName: 'rm' }, expiresAt }, 'q1'),
      event('approval.resolved', { requestId: 'q', decision: 'deny' }, 'q1'),
    ]).map(({ title }) => title)
  expect(titles('2026-01-02T03:04:05.000Z')).toEqual(['rm', 'unanswered'])
  expect(titles('2026-01-02T03:04:06.000Z')).toEqual(['rm'])
})

test('much output stays quick', () => {
  const output = event('command.output', { text: 'x'.repeat(60_000) }, 'c')
  const events = [event('command.started', { displayCommand: 'yes' }, 'c'), ...Array(20_000).fill(output)]
  const began = performance.now()
  expect(buildActivityRows(events)[0]?.detail).toHaveLength(131_072)
  expect(performance.now() - began).toBeLessThan(500)
})

test('counts changed lines without the head of a diff, and says how long it took', () => {
  expect(diffStats('--- a\n+++ b\n+1\n+2\n-3\n 4')).toEqual({ additions: 2, deletions: 1 })
  expect(formatActivityDuration(90_500, false)).toBe('1m 30s')
  expect(formatActivityDuration(400, false)).toBe('1s')
  expect(formatActivityDuration(125_000, true)).toBe('2 分 05 秒')
})
