/** A time as ISO text; null if there is none, or nothing that can be read as one. */
export function normalizeNoteTimestamp(value: unknown): string | null {
  if (!value) return null
  const time = value instanceof Date ? value : new Date(String(value))
  return Number.isNaN(time.getTime()) ? null : time.toISOString()
}
