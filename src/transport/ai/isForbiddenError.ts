/** Whether whoever runs the model refused the key or the account. */
export function isForbiddenError(error: unknown): boolean {
  if (typeof error !== 'object' || error === null) return false
  const isRefused = 'status' in error && error.status === 403
  return isRefused || ('message' in error && /\bforbidden\b/i.test(String(error.message)))
}
