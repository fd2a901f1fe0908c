export interface LinkSettings {
  /** Undefined for a link that never expires. */
  expiry: Date | undefined
  /** Undefined for a link without one, empty for one that the service can't show. */
  password: string | undefined
  /** Undefined for what shows no author. */
  showAuthor?: boolean
}

/** A link as the service has it. */
export interface StoredLink {
  settings: LinkSettings
  /** Undefined before the first link, and once it was withdrawn. */
  url: string | undefined
}

export const generateSharePassword = (): string => {
  const [random = 0] = crypto.getRandomValues(new Uint32Array(1))
  return String(100_000 + (random % 900_000))
}

export const shareUrlOf = (path: string): string =>
  `${window.location.origin.replace(/\/$/, '')}/share/${path}`

const day = 24 * 60 * 60_000

export const shareExpiryOptions = [
  { key: 'never', label: 'permanent-valid' },
  { key: '7days', label: '7days-expiry', days: 7 },
  { key: '30days', label: '30days-expiry', days: 30 },
  { key: 'custom', label: 'custom-expiry', days: 1 },
] as const

export type ExpiryType = (typeof shareExpiryOptions)[number]['key']

export function expiryOf(type: ExpiryType, chosen: Date | undefined): Date | undefined {
  const option = shareExpiryOptions.find(({ key }) => key === type)
  if (type === 'custom' && chosen) return chosen
  return option && 'days' in option ? new Date(Date.now() + option.days * day) : undefined
}

/** A link that expires today is valid until midnight. */
export function endOfDay(date: Date): Date {
  const end = new Date(date)
  end.setHours(23, 59, 59, 999)
  return end
}
