import { harnessTokenName } from '../../contracts/tokens/agentToken.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { event } from '../../transport/event.ts'

/** An access token with which a harness reads and writes the user's notes. */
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

/** The token of the account that is signed in. */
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

  /** After a sign-out: what was asked for the last account must not serve the next one. */
  async forget() {
    const held = this.#held
    this.#generation++
    this.#held = undefined
    this.#request = undefined
    if (held) await apiClient.agentToken.delete.mutate({ id: held.id }).catch(() => {})
  }
}

/** For all that people start on this computer itself. */
export const localCredentials = new AgentCredentials()

event.on('user:signout', () => void localCredentials.forget())
