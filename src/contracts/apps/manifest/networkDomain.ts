import * as z from 'zod/mini'

const label = /^(?!-)[\da-z-]{1,63}(?<!-)$/

function isNetworkDomain(domain: string): boolean {
  if (domain === '*') return true
  const name = domain.replace(/^\*\./, '')
  const isAddress = /^\d{1,3}(?:\.\d{1,3}){3}$/.test(name)
  return name.includes('.') && !isAddress && name.split('.').every((part) => label.test(part))
}

/** What an App may call: every domain, one of them, or the subdomains of one. */
export const networkDomainSchema = z.string().check(
  z.trim(),
  z.toLowerCase(),
  z.minLength(1),
  z.maxLength(253),
  z.overwrite((domain) => domain.replace(/\.$/, '')),
  z.refine(isNetworkDomain, 'must be *, an exact domain, or a bounded subdomain wildcard'),
)
