/*
 * Shows what an agent did in a turn: a header with duration and counts, and below it a list of
 * rows that unfold their details. The events are turned into rows once, and both the header and
 * the list draw on them, while the duration comes from the times of the events themselves.
 * `streaming` opens the panel, keeps the clock running and decides how a row without an end is
 * shown. The language is chosen in the panel and handed down.
 */
import './activity.css'
import { useEffect, useMemo, useState } from 'react'
import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import { isChinese as isChineseLanguage } from '../../texts/language.ts'
import type { TextPair } from '../../texts/textPair.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { type ActivityKind, type ActivityRow, buildActivityRows } from './buildActivityRows.ts'
import { DiffView } from './DiffView.tsx'
import { formatActivityDuration } from './formatActivityDuration.ts'
import { HarnessExtensionView } from './HarnessExtensionView.tsx'
import { toolIconName } from './toolNames.ts'

interface AgentActivityPanelProps {
  events: readonly StoredAgentEvent[]
  streaming?: boolean
}

/** Lists an agent's activity in rows. Open while the agent is running. */
export function AgentActivityPanel({ events, streaming = false }: AgentActivityPanelProps) {
  const isChinese = isChineseLanguage(useTranslation().language)
  // Computed again only for a new array, so events added to the same array in place would not
  // appear.
  const rows = useMemo(() => buildActivityRows(events), [events])
  const [isOpen, setOpen] = useState(streaming)
  const [wasStreaming, setWasStreaming] = useState(streaming)
  // Setting state while rendering makes React render again at once, before the old state is
  // painted. Comparing with the previous value limits this to the start and end of a turn, so in
  // between the reader can open and close the panel freely. `setWasStreaming` has to be part of
  // it, or the condition would stay true and the rendering would never settle.
  if (wasStreaming !== streaming) {
    setWasStreaming(streaming)
    setOpen(streaming)
  }
  // Stands after the hooks, which React needs in the same order each time. A finished turn without
  // rows still gets its header, with the button disabled, whereas a running one stays hidden until
  // the first row.
  if (events.length === 0 || (streaming && rows.length === 0)) return null
  // Shown in the header, because the failure's row is hidden while the panel is closed.
  const failure = rows.findLast(
    ({ kind, title }) => kind === 'notice' && ['failed', 'unanswered'].includes(title),
  )
  const files = rows.filter(({ kind }) => kind === 'file').length
  return (
    <div className="agent-activity" lang={isChinese ? 'zh' : 'en'} dir="ltr">
      <HarnessExtensionView events={events} />
      <button
        type="button"
        className="agent-activity-head"
        aria-expanded={isOpen && rows.length > 0}
        disabled={rows.length === 0}
        onClick={() => setOpen(!isOpen)}
      >
        <Duration events={events} streaming={streaming} isChinese={isChinese} />
        <span>{isChinese ? `${rows.length} 个操作` : counted(rows.length, 'activity', 'activities')}</span>
        {files > 0 && <span>{isChinese ? `${files} 个文件` : counted(files, 'file', 'files')}</span>}
        {failure && (
          <span className="agent-activity-failure">{failure.summary || titleOf(failure, isChinese)}</span>
        )}
        {rows.length > 0 && <Icon icon={isOpen ? 'tabler:chevron-up' : 'tabler:chevron-down'} width={14} />}
      </button>
      <div className="agent-activity-rows" data-open={isOpen || undefined} inert={!isOpen}>
        <ul>
          {rows.map((row, index) => (
            <Row
              key={row.id}
              row={row}
              isChinese={isChinese}
              // An activity without an end event ends with the turn.
              isOver={!streaming && row.status === 'running'}
              delayMs={Math.min(index * 55, 275)}
            />
          ))}
        </ul>
      </div>
    </div>
  )
}

/**
 * Only 1 takes the singular, so 0 gives "0 activities".
 */
const counted = (count: number, one: string, several: string) => `${count} ${count === 1 ? one : several}`

interface DurationProps extends Required<AgentActivityPanelProps> {
  isChinese: boolean
}

function Duration({ events, streaming, isChinese }: DurationProps) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    // A finished turn needs no clock, and the cleanup below stops the timer when streaming ends or
    // the panel goes away.
    if (!streaming) return
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [streaming])
  // An unreadable time parses to `NaN`, and a single one would turn the whole duration into `NaN`.
  const times = events.map(({ createdAt }) => Date.parse(createdAt)).filter(Number.isFinite)
  if (times.length === 0) return null
  // Thousands of arguments would overflow the stack of `Math.min`.
  const first = times.reduce((one, other) => Math.min(one, other))
  // The span runs from the earliest to the latest time, whatever the order of the events: 5 s, 47
  // s and 20 s give 42 s. During a turn the clock takes the place of the latest time.
  const last = streaming ? now : times.reduce((one, other) => Math.max(one, other))
  const duration = formatActivityDuration(last - first, isChinese)
  if (streaming) return <strong>{isChinese ? `思考中 · ${duration}` : `Thinking · ${duration}`}</strong>
  return <strong>{isChinese ? `思考了 ${duration}` : `Thought for ${duration}`}</strong>
}

/**
 * The type demands an icon for every kind, so a new kind without one does not compile.
 */
const kindIcons: Record<ActivityKind, string> = {
  commentary: 'tabler:message',
  command: 'tabler:terminal',
  file: 'tabler:file-text',
  tool: 'tabler:tool',
  plan: 'tabler:list',
  approval: 'tabler:shield-check',
  notice: 'tabler:info-circle',
}

/** Translations of fixed titles. Other titles are names of tools and files. */
const titles: Record<string, TextPair> = {
  command: { en: 'Ran command', zh: '运行命令' },
  commentary: { en: 'Progress', zh: '进展' },
  plan: { en: 'Updated plan', zh: '更新计划' },
  'context.compacted': { en: 'Compacted context', zh: '已压缩上下文' },
  unanswered: { en: 'Denied: no answer in time', zh: '无人及时答复，已拒绝' },
}

/**
 * A title that is missing from the table is shown as it is, in both languages.
 */
const titleOf = ({ title }: ActivityRow, isChinese: boolean) =>
  titles[title]?.[isChinese ? 'zh' : 'en'] ?? title

interface RowProps {
  row: ActivityRow
  isChinese: boolean
  /**
   * True for a row that still counts as running although the turn is over.
   */
  isOver: boolean
  /**
   * Staggers the appearance: 0 ms for the first row, 55 for the second, and 275 from the sixth on,
   * so that long lists do not keep the reader waiting.
   */
  delayMs: number
}

function Row({ row, isChinese, isOver, delayMs }: RowProps) {
  // Closing the panel only hides the rows, so each one remembers whether it was open.
  const [isOpen, setOpen] = useState(false)
  const { kind, title, summary, detail, additions = 0, deletions = 0 } = row
  // Without this the row would pulse forever. Rows that failed or wait keep their own status,
  // because `isOver` is set only for running ones.
  const status = isOver ? 'completed' : row.status
  return (
    <li style={{ animationDelay: `${delayMs}ms` }}>
      <button
        type="button"
        className="agent-activity-row"
        aria-expanded={detail ? isOpen : undefined}
        disabled={!detail}
        onClick={() => setOpen(!isOpen)}
      >
        <Icon icon={kind === 'tool' ? toolIconName(title) : kindIcons[kind]} width={16} />
        <span className="agent-activity-title">{titleOf(row, isChinese)}</span>
        {summary && <code>{summary}</code>}
        <span className="agent-activity-marks">
          {additions > 0 && <span className="text-success">+{additions}</span>}
          {deletions > 0 && <span className="text-danger">-{deletions}</span>}
          {status === 'running' && <span className="agent-activity-pulse" />}
          {status === 'waiting' && <Icon icon="tabler:clock" width={14} className="text-warning" />}
          {status === 'failed' && <Icon icon="tabler:x" width={14} className="text-danger" />}
          {status === 'completed' && <span className="sr-only">{isChinese ? '已完成' : 'Completed'}</span>}
          {detail && <Icon icon={isOpen ? 'tabler:chevron-up' : 'tabler:chevron-down'} width={14} />}
        </span>
      </button>
      {isOpen && detail && <Detail kind={kind} text={detail} />}
    </li>
  )
}

/**
 * Chooses the presentation by kind. Prose sets its own direction with `dir="auto"`, since the
 * panel around it is fixed to left-to-right, and other output keeps its line breaks in a `pre`.
 */
function Detail({ kind, text }: { kind: ActivityKind; text: string }) {
  if (kind === 'file') return <DiffView value={text} />
  if (kind === 'commentary')
    return (
      <p className="agent-activity-words" dir="auto">
        {text}
      </p>
    )
  return <pre className="agent-activity-output">{text}</pre>
}
