import type { IncomingMessage } from 'node:http'
import { isIP, isIPv6 } from 'node:net'
import type { Settings } from '../settings.ts'
import { ownCopy } from './ownCopy.ts'

export type AddressOf = (request: IncomingMessage) => string

/** Sockets that accept both versions write IPv4 addresses in this form. */
const withoutPrefix = (address: string) => address.replace(/^::ffff:(?=[\d.]+$)/i, '')

/** A single IPv6 customer has a whole network of addresses, and would begin anew with each. */
function networkOf(address: string): string {
  if (!isIPv6(address)) return address
  const [start = [], end = []] = address.split('::').map((half) => half.split(':').filter(Boolean))
  const zeros = Array(Math.max(0, 8 - start.length - end.length)).fill('0')
  return `${[...start, ...zeros, ...end].slice(0, 4).join(':')}::`
}

/** Returns who sends a request, for limits that count by address. */
export function clientAddress({ trustedProxies }: Pick<Settings, 'trustedProxies'>): AddressOf {
  let hasWarned = false
  return ({ headers, socket }) => {
    const sender = withoutPrefix(socket.remoteAddress ?? '')
    const isTrusted = trustedProxies.includes(sender)
    if (headers['x-forwarded-for'] && !isTrusted && !hasWarned) {
      hasWarned = true
      console.warn(
        `${sender} forwards requests. If it is your proxy, set QUENZO_PROXY=${sender}: until then, all people behind it ` +
          'share one limit of wrong passwords and new accounts.',
      )
    }
    // The proxy adds the last entry. Clients can write any others.
    const forwarded = isTrusted && String(headers['x-forwarded-for']).split(',').at(-1)
    const client = forwarded ? withoutPrefix(forwarded.trim()) : sender
    return ownCopy(networkOf(isIP(client) ? client : sender))
  }
}
