const units = [
  ['days', 24 * 60 * 60_000],
  ['hours', 60 * 60_000],
  ['minutes', 60_000],
] as const

/** Up to this many whole days before it, a deadline has the status "warning". */
const warningDays = 3

interface Deadline {
  status: 'no-deadline' | 'expired' | 'warning' | 'normal'
  time?: Date
  /** The translation key for the time until or since the deadline, and its count. */
  remaining?: { key: string; count?: number }
}

export function todoDeadline(expireAt: unknown, now = Date.now()): Deadline {
  const time = new Date(typeof expireAt === 'string' ? expireAt : Number.NaN)
  if (Number.isNaN(time.getTime())) return { status: 'no-deadline' }
  const isExpired = time.getTime() < now
  const distance = Math.abs(time.getTime() - now)
  const [unit, length] = units.find(([, length]) => distance >= length) ?? []
  const remaining =
    unit && length
      ? { key: isExpired ? `expired-${unit}` : `${unit}-left`, count: Math.floor(distance / length) }
      : { key: isExpired ? 'just-expired' : 'about-to-expire' }
  const isNear = Math.floor(distance / units[0][1]) <= warningDays
  return { status: isExpired ? 'expired' : isNear ? 'warning' : 'normal', time, remaining }
}
