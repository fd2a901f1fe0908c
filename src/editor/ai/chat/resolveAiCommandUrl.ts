import { getApiOrigin } from '../../../transport/apiOrigin.ts'

/** An address of its own is used as it is, and a path lies on the API origin. */
export function resolveAiCommandUrl(api: string): string {
  const address = api.trim()
  if (address && !address.startsWith('/')) return address
  return getApiOrigin() + (address || '/api/ai/command')
}
