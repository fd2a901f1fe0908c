/** Encodes a path segment provided by an App. */
export function pathSegment(value: unknown): string {
  if (typeof value !== 'string' || value.length < 1 || value.length > 128) throw new Error('INVALID_REQUEST')
  // URLs resolve these, so the request would go to another path.
  if (value === '.' || value === '..') throw new Error('INVALID_REQUEST')
  return encodeURIComponent(value)
}
