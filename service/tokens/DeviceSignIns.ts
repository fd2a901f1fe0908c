import { randomBytes, randomInt, randomUUID } from 'node:crypto'
import { type TokenScope, tokenScopes } from '../../src/contracts/tokens/agentToken.ts'

interface DeviceSignIn {
  deviceCode: string
  userCode: string
  clientName: string
  requestedScopes: TokenScope[]
  expiresAt: number
  /** Set once somebody has decided: who, and what they granted. Nothing is granted when they refused. */
  decision?: { userId: string; scopes: TokenScope[] }
}

export const codeMinutes = 10
/** Enough for any number of people; more would be a flood. */
const mostOpen = 10_000

/** Without vowels, so that no word comes out, and without what looks alike. */
const letters = 'BCDFGHJKLMNPQRSTVWXZ'
const digits = '23456789'

const pick = (characters: string) => characters[randomInt(characters.length)]
const newUserCode = () =>
  [
    ...Array.from({ length: 4 }, () => pick(letters)),
    '-',
    ...Array.from({ length: 4 }, () => pick(letters + digits)),
  ].join('')

/** People also type a code without its hyphen, or with a space. */
const asIssued = (typed: string) =>
  typed
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .replace(/^.{4}/, '$&-')

const isScope = (text: string): text is TokenScope => tokenScopes.some((scope) => scope === text)

/** Devices that wait for their user's consent. They ask again after a restart of the service. */
export class DeviceSignIns {
  readonly #open = new Map<string, DeviceSignIn>()

  #clearExpired() {
    for (const [code, { expiresAt }] of this.#open) if (expiresAt <= Date.now()) this.#open.delete(code)
  }

  /** Returns nothing while too many devices wait. */
  begin(clientName: string, scope: string): DeviceSignIn | undefined {
    this.#clearExpired()
    if (this.#open.size >= mostOpen) return undefined
    const wanted = [...new Set(scope.split(/\s+/).filter(isScope))]
    const signIn: DeviceSignIn = {
      deviceCode: `${randomUUID()}${randomBytes(16).toString('base64url')}`,
      userCode: newUserCode(),
      clientName: clientName.trim().slice(0, 100),
      requestedScopes: wanted.length > 0 ? wanted : ['note:read'],
      expiresAt: Date.now() + codeMinutes * 60_000,
    }
    this.#open.set(signIn.userCode, signIn)
    return signIn
  }

  /** What waits under a typed code and has not been decided yet. */
  waiting(userCode: string): DeviceSignIn | undefined {
    this.#clearExpired()
    const signIn = this.#open.get(asIssued(userCode))
    return signIn?.decision ? undefined : signIn
  }

  /** Returns false if nothing waits under this code. Only requested scopes can be granted. */
  decide(userCode: string, userId: string, granted: readonly unknown[]): boolean {
    const signIn = this.waiting(userCode)
    if (!signIn) return false
    signIn.decision = { userId, scopes: signIn.requestedScopes.filter((scope) => granted.includes(scope)) }
    return true
  }

  /** What a device learns with its own code. A decision is told once. */
  poll(deviceCode: string): DeviceSignIn | undefined {
    this.#clearExpired()
    const signIn = [...this.#open.values()].find((one) => one.deviceCode === deviceCode)
    if (signIn?.decision) this.#open.delete(signIn.userCode)
    return signIn
  }
}
