import type { AccessToken, TokenScope } from '../../contracts/tokens/agentToken.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { translations } from '../../texts/translations.ts'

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

/** When a token ends, in words. */
export const expiryText = ({ expiresAt }: Pick<AccessToken, 'expiresAt'>) =>
  expiresAt
    ? translations.t('token-expires-at', { date: formatDay(new Date(expiresAt), 'day') })
    : translations.t('token-never-expires')
