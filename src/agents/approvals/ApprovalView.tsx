import './approvals.css'
import { useEffect, useRef, useState } from 'react'
import type { ApprovalRequest } from '../../contracts/agents/fields.ts'
import type { ApprovalDecision } from '../../contracts/agents/vocabulary.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { showHiddenCharacters } from './showHiddenCharacters.ts'

interface ApprovalViewProps {
  request: ApprovalRequest
  reason: string
  allowSession: boolean
  onDecide: (decision: ApprovalDecision) => void
}

/** Milliseconds before a request can be allowed. The second press of a double click would allow it unread. */
const readingTime = 600

/** Shows an agent's request with the buttons to allow or deny it. Only the texts scroll, so the buttons stay visible. */
export function ApprovalView({ request, reason, allowSession, onDecide }: ApprovalViewProps) {
  const { t } = useTranslation()
  const area = useRef<HTMLDivElement>(null)
  const { requestId } = request
  const [readId, setReadId] = useState('')
  const isRead = readId === requestId
  useEffect(() => {
    // Moves the focus off the dialog's first button, which the space bar would press if the user is typing, and off the one
    // that was pressed for the request before.
    const frame = requestAnimationFrame(() => area.current?.focus())
    const timer = setTimeout(() => setReadId(requestId), readingTime)
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [requestId])
  return (
    <div ref={area} tabIndex={-1} className="approval">
      <p>{showHiddenCharacters(reason)}</p>
      <pre>{showHiddenCharacters(request.target)}</pre>
      <pre>{showHiddenCharacters(JSON.stringify(request.arguments, showInStrings, 2))}</pre>
      <div className="approval-buttons">
        <Button variant="danger" onClick={() => onDecide('deny')}>
          {t('deny')}
        </Button>
        <Button disabled={!isRead} onClick={() => onDecide('allow_once')}>
          {t('allow-once')}
        </Button>
        {allowSession && (
          <Button variant="primary" disabled={!isRead} onClick={() => onDecide('allow_session')}>
            {t('allow-session')}
          </Button>
        )}
      </div>
    </div>
  )
}

/** Also within strings, where JSON escapes line breaks: many of them would fill the view. */
const showInStrings = (_key: string, value: unknown) =>
  typeof value === 'string' ? showHiddenCharacters(value) : value
