import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'

export type ActivityKind = 'commentary' | 'command' | 'file' | 'tool' | 'plan' | 'approval' | 'notice'
type ActivityStatus = 'running' | 'waiting' | 'completed' | 'failed'

/** One activity of an agent. */
export interface ActivityRow {
  id: string
  kind: ActivityKind
  title: string
  /** A single line. */
  summary?: string
  /** Text with any number of lines. */
  detail: string
  status: ActivityStatus
  additions?: number
  deletions?: number
}

const [longestCommentary, longestOutput] = [262_144, 131_072]

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
const recordOf = (value: unknown): Record<string, unknown> =>
  typeof value === 'object' && value !== null ? { ...value } : {}
const inLines = (value: unknown) => (value === undefined ? '' : JSON.stringify(value, null, 2))

/** Skips full texts early: otherwise each further event would copy the whole text. */
function append(row: ActivityRow, text: string, separator: string, longest = Number.POSITIVE_INFINITY) {
  if (row.detail.length >= longest) return
  row.detail = (row.detail + (row.detail && separator) + text).slice(0, longest)
}

/** Builds rows from an agent's events. All events of a command or tool call share a row. */
export function buildActivityRows(events: readonly StoredAgentEvent[]): ActivityRow[] {
  const rows: ActivityRow[] = []
  const rowOf = new Map<string, ActivityRow>()

  function add(key: string, row: Omit<ActivityRow, 'detail'> & { detail?: string }): ActivityRow {
    const added = { detail: '', ...row }
    rows.push(added)
    rowOf.set(key, added)
    return added
  }

  function finish(key: string, status: ActivityStatus, detail = '') {
    const row = rowOf.get(key)
    if (!row) return
    row.status = status
    if (detail) append(row, detail, '\n\n')
  }

  /** When the questions to the user expire, by their ids. */
  const expiries = new Map<string, string>()
  for (const { type, payload, itemId, eventId = '', createdAt } of events) {
    const itemKey = itemId ?? eventId
    const requestKey = textOf(payload.requestId) || itemKey
    switch (type) {
      case 'assistant.text.delta':
      case 'assistant.text.snapshot': {
        if (payload.phase !== 'commentary') break
        const isWhole = type === 'assistant.text.snapshot'
        const row =
          rowOf.get(itemKey) ??
          add(itemKey, {
            id: `commentary:${itemKey}`,
            kind: 'commentary',
            title: 'commentary',
            status: 'running',
          })
        if (isWhole) Object.assign(row, { detail: textOf(payload.text), status: 'completed' })
        else append(row, textOf(payload.delta), '', longestCommentary)
        break
      }
      case 'command.started': {
        const summary = textOf(payload.displayCommand) || textOf(recordOf(payload.invocation).command)
        const detail = payload.cwd ? `cwd: ${payload.cwd}` : ''
        const row = { kind: 'command', title: 'command', status: 'running' } as const
        add(itemKey, { ...row, id: `command:${itemKey}`, summary, detail })
        break
      }
      case 'command.output': {
        const row = rowOf.get(itemKey)
        if (row) append(row, textOf(payload.text), '\n\n', longestOutput)
        break
      }
      case 'command.completed':
        finish(itemKey, payload.outcome === 'completed' ? 'completed' : 'failed')
        break
      case 'file.changed': {
        const detail = textOf(payload.diff)
        add(eventId, {
          id: `file:${eventId}`,
          kind: 'file',
          title: textOf(payload.path) || 'file',
          summary: textOf(payload.operation) || 'modify',
          detail,
          status: 'completed',
          ...diffStats(detail),
        })
        break
      }
      case 'tool.started':
        add(requestKey, {
          id: `tool:${itemKey}`,
          kind: 'tool',
          title: textOf(payload.toolName) || 'tool',
          detail: inLines(payload.input),
          status: 'running',
        })
        break
      case 'tool.progress': {
        const title = textOf(payload.toolName) || 'tool'
        const row =
          rowOf.get(requestKey) ??
          add(requestKey, { id: `tool:${requestKey}`, kind: 'tool', title, status: 'running' })
        if (payload.message) append(row, textOf(payload.message), '\n', longestOutput)
        break
      }
      case 'tool.completed':
        finish(requestKey, 'completed', inLines(payload.result))
        break
      case 'tool.failed':
        finish(requestKey, 'failed', textOf(payload.message))
        break
      case 'plan.updated':
        add(eventId, {
          id: `plan:${eventId}`,
          kind: 'plan',
          title: 'plan',
          detail: planLines(payload.steps),
          status: 'completed',
        })
        break
      case 'approval.requested': {
        const request = recordOf(payload.request)
        const key = textOf(request.requestId) || itemKey
        expiries.set(key, textOf(payload.expiresAt))
        add(key, {
          id: `approval:${itemKey}`,
          kind: 'approval',
          title: textOf(request.toolName) || 'approval',
          summary: textOf(request.target) || textOf(payload.reason),
          status: 'waiting',
        })
        break
      }
      case 'approval.resolved': {
        const isDenied = payload.decision === 'deny'
        finish(requestKey, isDenied ? 'failed' : 'completed')
        // While people record or draw, the question waits, and they may never have seen it.
        if (isDenied && Date.parse(createdAt) >= Date.parse(expiries.get(requestKey) ?? ''))
          add(eventId, { id: `notice:${eventId}`, kind: 'notice', title: 'unanswered', status: 'failed' })
        break
      }
      case 'turn.status': {
        const status = textOf(payload.status)
        if (!['failed', 'cancelled', 'interrupted'].includes(status)) break
        const summary = textOf(payload.message)
        add(eventId, { id: `status:${eventId}`, kind: 'notice', title: status, summary, status: 'failed' })
        break
      }
      case 'context.compacted':
        add(eventId, { id: `notice:${eventId}`, kind: 'notice', title: type, status: 'completed' })
        break
      case 'runtime.warning': {
        const summary = textOf(payload.message)
        add(eventId, { id: `notice:${eventId}`, kind: 'notice', title: 'warning', summary, status: 'failed' })
        break
      }
    }
  }
  return rows
}

const planLines = (steps: unknown) =>
  Array.isArray(steps)
    ? steps.map(({ text, status }) => `${status === 'pending' ? '○' : '•'} ${text}`).join('\n')
    : ''

export function diffStats(diff: string) {
  const lines = diff.split('\n')
  const count = (sign: string) =>
    lines.filter((line) => line.startsWith(sign) && !line.startsWith(sign.repeat(3))).length
  return { additions: count('+'), deletions: count('-') }
}
