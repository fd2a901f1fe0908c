export interface LinkSettings {
  /** Undefined for a link that never expires. */
  expiry: Date | undefined
  hasPassword: boolean
  /** A generated one until the user sets one. */
  password: string
  /** Undefined for what shows no author. */
  showAuthor?: boolean
}

/** Whether two settings make the same link. */
export const isSameLink = (one: LinkSettings, other: LinkSettings): boolean =>
  one.expiry?.getTime() === other.expiry?.getTime() &&
  one.showAuthor === other.showAuthor &&
  one.hasPassword === other.hasPassword &&
  (!one.hasPassword || one.password === other.password)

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
