import './approvals.css'
import { useEffect, useRef } from 'react'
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

/** What an agent wants to do, with the answers. Only the texts scroll: the buttons stay in view. */
export function ApprovalView({ request, reason, allowSession, onDecide }: ApprovalViewProps) {
  const { t } = useTranslation()
  const area = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // The dialog focuses its first button otherwise, and whoever is typing would answer with the space bar.
    const frame = requestAnimationFrame(() => area.current?.focus())
    return () => cancelAnimationFrame(frame)
  }, [])
  return (
    <div ref={area} tabIndex={-1} className="approval">
      <p>{showHiddenCharacters(reason)}</p>
      <pre>{showHiddenCharacters(request.target)}</pre>
      <pre>{showHiddenCharacters(JSON.stringify(request.arguments, showInStrings, 2))}</pre>
      <div className="approval-buttons">
        <Button variant="danger" onClick={() => onDecide('deny')}>
          {t('deny')}
        </Button>
        <Button onClick={() => onDecide('allow_once')}>{t('allow-once')}</Button>
        {allowSession && (
          <Button variant="primary" onClick={() => onDecide('allow_session')}>
            {t('allow-session')}
          </Button>
        )}
      </div>
    </div>
  )
}

/** JSON writes line breaks as visible signs, and many of them would fill the view as well. */
const showInStrings = (_key: string, value: unknown) =>
  typeof value === 'string' ? showHiddenCharacters(value) : value
