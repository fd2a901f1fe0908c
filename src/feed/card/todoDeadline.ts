const units = [
  ['days', 24 * 60 * 60_000],
  ['hours', 60 * 60_000],
  ['minutes', 60_000],
] as const

/** How many whole days before it a deadline comes near. */
const nearDays = 3

interface Deadline {
  status: 'no-deadline' | 'expired' | 'warning' | 'normal'
  time?: Date
  /** The key of the words for the time until then or since then, and its number. */
  remaining?: { key: string; count?: number }
}

/** What the deadline of a to-do means now. */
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
  const isNear = Math.floor(distance / units[0][1]) <= nearDays
  return { status: isExpired ? 'expired' : isNear ? 'warning' : 'normal', time, remaining }
}
