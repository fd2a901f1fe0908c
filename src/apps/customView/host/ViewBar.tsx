import './viewBar.css'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'

interface ViewBarProps {
  text: string
  /** What the button says. */
  action: string
  onAction: () => void
  onClose?: () => void
}

/** A line of the page's own at the edge of a view. It has room of its own, so it covers nothing. */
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
