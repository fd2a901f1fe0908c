import type { Settings } from '../settings.ts'
import { isPrivate } from './isPrivate.ts'
import { fetchTyped } from './outgoingProxy.ts'

/**
 * Prevents SSRF: whether the service may send a request to a URL from a user. If others reach it, it only calls HTTPS URLs
 * outside private networks. Otherwise it may also use plain HTTP in its own network. Fetch with `redirect: 'error'`,
 * because a redirect would bypass the check.
 */
export async function mayBeCalled(
  address: string,
  { allowsPrivateAddresses }: Pick<Settings, 'allowsPrivateAddresses'>,
): Promise<boolean> {
  const url = URL.parse(address)
  if (!url || !/^https?:$/.test(url.protocol)) return false
  // DNS rebinding after this check is harmless: internal servers have no certificate for the name.
  const isInside = await isPrivate(url)
  if (isInside) return allowsPrivateAddresses
  return isInside === false && url.protocol === 'https:'
}

/** Says the same of each address: strangers could otherwise search the network of the service. */
export class AddressRefused extends Error {
  constructor() {
    super(
      'The service only calls existing HTTPS addresses outside its own network, unless its administrator allows others (QUENZO_PRIVATE_MODELS).',
    )
  }
}

/** `fetch` for URLs from users. Rejects those that may not be called. */
export const fetchOutside =
  (settings: Pick<Settings, 'allowsPrivateAddresses'>): typeof fetch =>
  async (target, init) => {
    const address = target instanceof Request ? target.url : String(target)
    if (!(await mayBeCalled(address, settings))) throw new AddressRefused()
    return fetchTyped(target, { ...init, redirect: 'error' })
  }
