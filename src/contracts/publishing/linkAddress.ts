/** A host without "https://" before it, as people type and copy it. */
const bareHost = /^[^\s:/?#@]+\.[^\s:/?#@.]/

export const linkAddress = (typed: string): string => {
  const address = typed.trim()
  return bareHost.test(address) ? `https://${address}` : address
}

/** Rejects schemes such as `javascript:`. */
export const isWebAddress = (address: string) => /^https?:\/\//i.test(address) && URL.canParse(address)
