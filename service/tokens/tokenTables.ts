/** A program's key to its owner's notes. Of the secret only a hash is stored. */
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
