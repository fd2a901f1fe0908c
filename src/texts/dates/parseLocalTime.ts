/** Parses a local time such as "2026-03-01T12:00". `Date` itself wants a sign and six digits for years beyond 9999. */
export const parseLocalTime = (text: string) =>
  new Date(text.replace(/^\d{5,}/, (year) => `+${year.padStart(6, '0')}`))
