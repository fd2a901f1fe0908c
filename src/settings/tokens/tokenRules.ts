import type { AccessToken, TokenScope } from '../../contracts/tokens/agentToken.ts'

export type TokenPermission = 'read' | 'admin'

const scopesOf: Record<TokenPermission, readonly TokenScope[]> = {
  read: ['note:read'],
  admin: ['note:read', 'note:write', 'apps:commands', 'app:publish', 'agent:runtime'],
}

export const tokenScopesFor = (permission: TokenPermission): TokenScope[] => [...scopesOf[permission]]

export const isReadOnlyToken = ({ scopes }: Pick<AccessToken, 'scopes'>) =>
  scopes.every((scope) => scope.endsWith(':read'))

export const expiryChoices = ['1', '3', '6', '12', 'never'] as const

/** Months from now. */
export type ExpiryChoice = (typeof expiryChoices)[number]

export function tokenExpiryFor(choice: ExpiryChoice, now = new Date()): string | null {
  if (choice === 'never') return null
  const end = new Date(now)
  end.setMonth(end.getMonth() + Number(choice))
  return end.toISOString()
}

/** The option closest to the token's remaining lifetime. */
export function nearestExpiryChoice(expiresAt: string | null, now = new Date()): ExpiryChoice {
  if (expiresAt === null) return 'never'
  const distance = (choice: ExpiryChoice) =>
    Math.abs(Date.parse(tokenExpiryFor(choice, now) ?? '') - Date.parse(expiresAt))
  return expiryChoices
    .filter((choice) => choice !== 'never')
    .reduce((nearest, choice) => (distance(choice) < distance(nearest) ? choice : nearest))
}
