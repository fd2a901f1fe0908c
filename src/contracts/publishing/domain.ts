const domain = /^(?:[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?\.)+(?:[a-z]{2,63}|xn--[a-z0-9-]{1,59})$/

/** Returns a domain as DNS has it, such as "xn--mnchen-3ya.de" for "münchen.de", or undefined if it can't be one. */
export function toDomain(typed: string): string | undefined {
  const address = `http://${typed.trim().replace(/\.$/, '')}`
  const host = URL.canParse(address) ? new URL(address).hostname : ''
  return host.length <= 253 && domain.test(host) ? host : undefined
}
