import './notices.css'
import { use, useEffect } from 'react'
import { Button } from '../../controls/buttons/Button.tsx'
import { IconButton } from '../../controls/buttons/IconButton.tsx'
import { Icon } from '../../icons/Icon.tsx'
import { NoticesHidden } from './NoticesHidden.ts'
import { type Notice, noticeTones } from './notice.ts'
import { readNoticeHistory, upsertNotice } from './noticeHistory.ts'

interface NoticeCardProps {
  notice: Notice
  onAction?: () => void
  onDismiss: () => void
}

/** One notice. What its buttons do is up to the caller. */
export function NoticeCard(props: NoticeCardProps) {
  const isHidden = use(NoticesHidden)
  const { notice } = props
  useEffect(() => {
    if (isHidden) recordNotice(notice)
  }, [isHidden, notice])
  return isHidden ? null : <ShownNotice {...props} />
}

/** Keeps the time at which the notice was raised first. */
function recordNotice(notice: Notice) {
  const known = readNoticeHistory().find(({ id }) => id === notice.id)
  upsertNotice({ ...notice, createdAt: known?.createdAt ?? new Date().toISOString() })
}

function ShownNotice({ notice, onAction, onDismiss }: NoticeCardProps) {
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
