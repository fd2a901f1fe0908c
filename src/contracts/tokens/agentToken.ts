/** What a program may do with a token. */
export const tokenScopes = [
  'note:read',
  'note:write',
  'apps:commands',
  'app:publish',
  'agent:runtime',
] as const

export type TokenScope = (typeof tokenScopes)[number]

/** Names the tokens with which agents on the user's computers read and write notes. Each lasts an hour. */
export const harnessTokenName = 'Quenzo Desktop · Harness'

/** A user's token as they see it: without its secret. */
export interface AccessToken {
  id: string
  name: string
  scopes: TokenScope[]
  /** Null: never. */
  expiresAt: string | null
  lastUsedAt: string | null
}
