/** Parses a day such as "2026-12-28". Returns undefined for anything else. */
export function parseDay(text: string): Date | undefined {
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : Number.NaN)
  // Chromium takes February 30 for March 2.
  return date.getDate() === Number(text.slice(-2)) ? date : undefined
}
