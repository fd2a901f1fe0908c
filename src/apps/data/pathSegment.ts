/** A part of a path that an App has chosen. */
export function pathSegment(value: unknown): string {
  if (typeof value !== 'string' || value.length < 1 || value.length > 128) throw new Error('INVALID_REQUEST')
  // Addresses resolve these, so the request would go elsewhere.
  if (value === '.' || value === '..') throw new Error('INVALID_REQUEST')
  return encodeURIComponent(value)
}
