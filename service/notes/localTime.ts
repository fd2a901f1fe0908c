interface Place {
  /** The current one. */
  tzOffsetMinutes: number
  /** Older clients don't name it. Then days before a change to daylight saving time begin an hour early or late. */
  timeZone?: string
}

const minute = 60 * 1000

/** Converts times to a user's local time, as which UTC getters read them then, and back. */
export function localTime({ tzOffsetMinutes, timeZone }: Place) {
  const format = timeZone && zoneFormat(timeZone)
  const offsetAt = (time: number) => (format ? readOffset(format.format(time)) : tzOffsetMinutes) * minute
  return {
    toLocal: (time: number) => time + offsetAt(time),
    fromLocal: (local: number) => local - offsetAt(local - offsetAt(local)),
  }
}

function zoneFormat(timeZone: string): Intl.DateTimeFormat | undefined {
  try {
    return new Intl.DateTimeFormat('en', { timeZone, timeZoneName: 'longOffset' })
  } catch {
    // The browser knows a zone that the service doesn't.
    return undefined
  }
}

/** Reads the minutes of a date such as "1/31/2026, GMT-05:00". */
function readOffset(date: string): number {
  const [, sign, hours = 0, minutes = 0] = /GMT([+-])(\d\d):(\d\d)/.exec(date) ?? []
  return (sign === '-' ? -1 : 1) * (Number(hours) * 60 + Number(minutes))
}
