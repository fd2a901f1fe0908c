/** Returns a ticket's expiry time in milliseconds. Doesn't verify the signature, which the relay does. */
export function readRelayTicketExpiry(ticket: string): number {
  try {
    const [, body] = ticket.split('.')
    if (body === undefined) throw new Error('no body')
    const { exp } = JSON.parse(atob(body.replaceAll('-', '+').replaceAll('_', '/')))
    if (!Number.isSafeInteger(exp)) throw new Error('no expiry')
    return exp * 1000
  } catch (cause) {
    throw new Error('invalid relay ticket', { cause })
  }
}
