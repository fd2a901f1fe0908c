import { format } from 'date-fns/format'

/** How long ago a comment was written, or its day. */
export function formatCommentTime(date: Date, now = Date.now()): string {
  const minutes = Math.max(0, Math.floor((now - date.getTime()) / 60_000))
  const hours = Math.floor(minutes / 60)
  if (minutes < 60) return `${minutes}m`
  if (hours < 24) return `${hours}h`
  return hours < 48 ? '1d' : format(date, 'MM/dd/yyyy')
}
