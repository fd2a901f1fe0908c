import { lookup } from 'node:dns/promises'
import { BlockList } from 'node:net'
import type { Settings } from '../settings.ts'

/** This machine, its neighbours, and ranges that no public server has. */
const privateNetworks = new BlockList()
for (const network of [
  ...['0.0.0.0/8', '10.0.0.0/8', '100.64.0.0/10', '127.0.0.0/8', '169.254.0.0/16', '172.16.0.0/12'],
  ...['192.0.0.0/24', '192.168.0.0/16', '198.18.0.0/15', '224.0.0.0/3'],
  // Among them those that lead to an IPv4 address: 64:ff9b:: and 2002::.
  ...['::/96', '64:ff9b::/96', '64:ff9b:1::/48', '2002::/16', 'fc00::/7', 'fe80::/10', 'ff00::/8'],
]) {
  const [address = '', length] = network.split('/')
  privateNetworks.addSubnet(address, Number(length), address.includes(':') ? 'ipv6' : 'ipv4')
}

/**
 * Whether the service may call an address that somebody has typed. On a public service, they could otherwise reach what only
 * its own network should: there it must be HTTPS, to a public address. Elsewhere, plain HTTP stays within the own network.
 * Call it with `redirect: 'error'`, or the answer could lead there.
 */
export async function mayBeCalled(
  address: string,
  { isPublic }: Pick<Settings, 'isPublic'>,
): Promise<boolean> {
  const url = URL.parse(address)
  if (!url || !/^https?:$/.test(url.protocol)) return false
  // A name that changes its address after this check gains nothing: no inner server has a certificate for it.
  const found = await lookup(url.hostname.replace(/^\[|\]$/g, ''), { all: true }).catch(() => [])
  const isPrivate = found.some(({ address, family }) =>
    privateNetworks.check(address, family === 6 ? 'ipv6' : 'ipv4'),
  )
  if (isPrivate) return !isPublic
  return found.length > 0 && url.protocol === 'https:'
}
