import './notices.css'
import { Button } from '../../controls/buttons/Button.tsx'
import { IconButton } from '../../controls/buttons/IconButton.tsx'
import { Icon } from '../../icons/Icon.tsx'
import { type Notice, noticeTones } from './notice.ts'

interface NoticeCardProps {
  notice: Notice
  onAction?: () => void
  onDismiss: () => void
}

/** One notice. What its buttons do is up to the caller. */
export function NoticeCard({ notice, onAction, onDismiss }: NoticeCardProps) {
  const { id, title, message, tone, actionLabel } = notice
  return (
    <div role="status" data-floating-notice={id} data-tone={tone} className="notice-card">
      <Icon icon={noticeTones[tone].icon} width={17} className="notice-icon" />
      <div className="notice-text">
        {title && <strong>{title}</strong>}
        <span>{message}</span>
      </div>
      {actionLabel && onAction && (
        <Button size="sm" variant="primary" onClick={onAction}>
          {actionLabel}
        </Button>
      )}
      <IconButton
        tooltip="dismiss-notification"
        icon="tabler:x"
        size={16}
        containerSize={32}
        classNames={{ base: 'notice-dismiss' }}
        onClick={onDismiss}
      />
    </div>
  )
}
