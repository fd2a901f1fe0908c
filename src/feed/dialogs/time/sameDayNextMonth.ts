/** The same day and hour a month later. From the 31st of January that leads into March. */
export function sameDayNextMonth(now: Date): Date {
  const then = new Date(now)
  then.setMonth(now.getMonth() + 1)
  return then
}
