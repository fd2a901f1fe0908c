import './viewBar.css'
import type { ReactNode } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'

interface ViewBarProps {
  text: ReactNode
  /** The label of the button. */
  action: string
  onAction: () => void
  onClose?: () => void
}

/** A bar below a view, with a message and a button. It takes its own space, so that it covers nothing. */
export function ViewBar({ text, action, onAction, onClose }: ViewBarProps) {
  const { t } = useTranslation()
  return (
    <div className="view-bar">
      <p role="status">{text}</p>
      <Button size="sm" onClick={onAction}>
        {action}
      </Button>
      {onClose && (
        <Button size="sm" variant="ghost" onClick={onClose}>
          {t('close')}
        </Button>
      )}
    </div>
  )
}
