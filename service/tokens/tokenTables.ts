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
}

export interface TokenTables {
  agentToken: AgentTokenTable
}
