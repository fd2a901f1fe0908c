import type { Time } from '../../contracts/notes/note.ts'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { formatTime } from '../../texts/dates/formatTime.ts'
import { useEveryMinute } from '../useEveryMinute.ts'

interface TimeTextProps {
  time: Time | null | undefined
  timeFormat?: UserConfig['timeFormat']
  className?: string
}

/** A time as text. Relative ones such as "5 minutes ago" go on with the clock while the page is open. */
export function TimeText({ time, timeFormat = 'relative', className }: TimeTextProps) {
  useEveryMinute(timeFormat === 'relative')
  const date = new Date(time || Number.NaN)
  // Imported notes can have an invalid time.
  const dateTime = Number.isNaN(date.getTime()) ? undefined : date.toISOString()
  return (
    <time className={className} dateTime={dateTime}>
      {formatTime(time, { timeFormat })}
    </time>
  )
}
