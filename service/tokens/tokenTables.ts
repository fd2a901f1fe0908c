/** An access token. Only a hash of its secret is stored. */
interface AgentTokenTable {
  id: string
  ownerId: string
  tokenHash: string
  name: string
  scopesJson: string
  expiresAt: number | null
  lastUsedAt: number | null
  createdAt: number
  /** The sign-in with which the token ends. Null for tokens that outlive it. */
  signInId: string | null
}

export interface TokenTables {
  agentToken: AgentTokenTable
}
