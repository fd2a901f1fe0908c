import { useState } from 'react'
import {
  prettifyToolName,
  toolCallSummary,
  toolDetailLines,
  toolIconName,
} from '../../agents/activity/toolNames.ts'
import type { ToolCall, ToolResult } from '../../stores/ai/ChatMessage.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

interface ToolCallListProps {
  toolCalls?: readonly ToolCall[]
  toolResults?: readonly ToolResult[]
}

/** An answer's tool calls with their arguments and results. */
export function ToolCallList({ toolCalls = [], toolResults = [] }: ToolCallListProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(true)
  if (toolCalls.length === 0) return null
  return (
    <div className="tool-calls">
      <button type="button" className="answer-fold" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <Icon icon={isOpen ? 'tabler:chevron-up' : 'tabler:chevron-down'} width={14} />
        {t('n-tool-calls', { count: toolCalls.length })}
      </button>
      {isOpen && (
        <ul>
          {toolCalls.map((call) => (
            <ToolCallRow
              key={call.toolCallId}
              call={call}
              result={toolResults.find(({ toolCallId }) => toolCallId === call.toolCallId)}
            />
          ))}
        </ul>
      )}
    </div>
  )
}

function ToolCallRow({ call, result }: { call: ToolCall; result?: ToolResult }) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const summary = toolCallSummary(call.args, result?.result)
  const lines = isOpen ? toolDetailLines(result ? result.result : call.args) : []
  return (
    <li className="tool-call">
      <button
        type="button"
        className="tool-call-head"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <span className="tool-call-icons">
          <Icon icon={toolIconName(call.toolName)} width={16} />
          <Icon icon={isOpen ? 'tabler:chevron-up' : 'tabler:chevron-down'} width={16} />
        </span>
        {prettifyToolName(call.toolName)}
        {summary !== '…' && <code>{summary}</code>}
        {result && <span className="sr-only">{t('completed')}</span>}
      </button>
      {lines.length > 0 && (
        <div className="tool-call-detail">
          {lines.map((line, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines never move
            <code key={index}>{line}</code>
          ))}
        </div>
      )}
    </li>
  )
}
