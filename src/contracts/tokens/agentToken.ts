/** What a program may do with a token. */
export const tokenScopes = [
  'note:read',
  'note:write',
  'apps:commands',
  'app:publish',
  'agent:runtime',
] as const

export type TokenScope = (typeof tokenScopes)[number]

/** A user's token as they see it: without its secret. */
export interface AccessToken {
  id: string
  name: string
  scopes: TokenScope[]
  /** Null: never. */
  expiresAt: string | null
  lastUsedAt: string | null
}
