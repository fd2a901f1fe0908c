import { formatDate } from '../../stores/time/formatDate.ts'
import { todoDeadline } from './todoDeadline.ts'

/** Names the deadline of a to-do, or says that it has none yet. */
export function deadlineLabel(expireAt: unknown, t: (key: string) => string): string {
  const { status, time } = todoDeadline(expireAt)
  if (!time) return t('set-deadline')
  return `${t(status === 'expired' ? 'expired' : 'expiry-time')}: ${formatDate(time, 'YYYY-MM-DD HH:mm')}`
}
