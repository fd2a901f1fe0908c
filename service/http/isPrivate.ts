import dns from 'node:dns/promises'
import { BlockList } from 'node:net'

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

/** Whether the host of a URL is in a private network. Returns undefined if its name can't be resolved. */
export async function isPrivate({ hostname }: URL): Promise<boolean | undefined> {
  const found = await dns.lookup(hostname.replace(/^\[|\]$/g, ''), { all: true }).catch(() => [])
  if (found.length === 0) return undefined
  return found.some(({ address, family }) => privateNetworks.check(address, family === 6 ? 'ipv6' : 'ipv4'))
}
