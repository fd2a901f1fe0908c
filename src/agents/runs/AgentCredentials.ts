import { harnessTokenName } from '../../contracts/tokens/agentToken.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { event } from '../../transport/event.ts'

/** An access token that lets a harness read and write the user's notes. */
export interface AgentCredential {
  id: string
  token: string
  expiresAt: number
}

const [hour, leastRest] = [3_600_000, 300_000]

async function issueAgentCredential(): Promise<AgentCredential> {
  const expiresAt = Date.now() + hour
  const { id, token } = await apiClient.agentToken.create.mutate({
    name: harnessTokenName,
    scopes: ['note:read', 'note:write', 'agent:runtime'],
    expiresAt: new Date(expiresAt).toISOString(),
  })
  return { id, token, expiresAt }
}

/** Caches the access token of the current account. */
export class AgentCredentials {
  #held: AgentCredential | undefined
  #request: Promise<AgentCredential> | undefined
  #generation = 0

  async get(): Promise<AgentCredential> {
    if (this.#held && this.#held.expiresAt - Date.now() >= leastRest) return this.#held
    const generation = this.#generation
    this.#request ??= issueAgentCredential().finally(() => {
      if (generation === this.#generation) this.#request = undefined
    })
    const credential = await this.#request
    if (generation !== this.#generation) throw new Error('Quenzo account changed')
    this.#held = credential
    return credential
  }

  /** Deletes the token on sign-out, and ignores pending requests: the next account must not get their token. */
  async forget() {
    const held = this.#held
    this.#generation++
    this.#held = undefined
    this.#request = undefined
    if (held) await apiClient.agentToken.delete.mutate({ id: held.id }).catch(() => {})
  }
}

/** The credentials for runs that are started on this computer. */
export const localCredentials = new AgentCredentials()

event.on('user:signout', () => void localCredentials.forget())
