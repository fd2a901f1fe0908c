import dns from 'node:dns/promises'
import { BlockList } from 'node:net'
import type { Settings } from '../settings.ts'

/** Private and reserved ranges. */
const privateNetworks = new BlockList()
for (const network of [
  ...['0.0.0.0/8', '10.0.0.0/8', '100.64.0.0/10', '127.0.0.0/8', '169.254.0.0/16', '172.16.0.0/12'],
  ...['192.0.0.0/24', '192.168.0.0/16', '198.18.0.0/15', '224.0.0.0/3'],
  // Includes the ranges that embed IPv4 addresses.
  ...['::/96', '64:ff9b::/96', '64:ff9b:1::/48', '2002::/16', 'fc00::/7', 'fe80::/10', 'ff00::/8'],
]) {
  const [address = '', length] = network.split('/')
  privateNetworks.addSubnet(address, Number(length), address.includes(':') ? 'ipv6' : 'ipv4')
}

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
  const found = await dns.lookup(url.hostname.replace(/^\[|\]$/g, ''), { all: true }).catch(() => [])
  const isPrivate = found.some(({ address, family }) =>
    privateNetworks.check(address, family === 6 ? 'ipv6' : 'ipv4'),
  )
  if (isPrivate) return allowsPrivateAddresses
  return found.length > 0 && url.protocol === 'https:'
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
    return fetch(target, { ...init, redirect: 'error' })
  }
