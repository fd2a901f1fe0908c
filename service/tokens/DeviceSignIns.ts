import { randomBytes, randomInt, randomUUID } from 'node:crypto'
import { type TokenScope, tokenScopes } from '../../src/contracts/tokens/agentToken.ts'

interface DeviceSignIn {
  deviceCode: string
  userCode: string
  clientName: string
  requestedScopes: TokenScope[]
  expiresAt: number
  /** Of the device that asks. */
  address: string
  polledAt: number
  /** Set once somebody has decided: who, and what they granted. Nothing is granted when they refused. */
  decision?: { userId: string; scopes: TokenScope[] }
}

export const codeMinutes = 10
/** Seconds that a device waits between two questions. */
export const pollSeconds = 5
/** Milliseconds by which a question may come early: the one before may have taken longer to arrive. */
const tolerance = 1000

/** For each address, so that nobody can keep the devices of others from signing in. */
const mostOpen = 100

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

  /** Returns undefined while too many devices of this address wait. */
  begin(address: string, clientName: string, scope: string): DeviceSignIn | undefined {
    this.#clearExpired()
    const others = [...this.#open.values()].filter((signIn) => signIn.address === address)
    if (others.length >= mostOpen) return undefined
    const wanted = [...new Set(scope.split(/\s+/).filter(isScope))]
    const signIn: DeviceSignIn = {
      deviceCode: `${randomUUID()}${randomBytes(16).toString('base64url')}`,
      userCode: newUserCode(),
      clientName: clientName.trim().slice(0, 100),
      requestedScopes: wanted.length > 0 ? wanted : ['note:read'],
      expiresAt: Date.now() + codeMinutes * 60_000,
      address,
      polledAt: 0,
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

  /** Returns what a device may know with its own code. A decision is returned once, and never too soon. */
  poll(deviceCode: string): DeviceSignIn | 'too soon' | undefined {
    this.#clearExpired()
    const signIn = [...this.#open.values()].find((one) => one.deviceCode === deviceCode)
    if (signIn?.decision) {
      this.#open.delete(signIn.userCode)
      return signIn
    }
    if (!signIn) return undefined
    const isTooSoon = Date.now() - signIn.polledAt < pollSeconds * 1000 - tolerance
    signIn.polledAt = Date.now()
    return isTooSoon ? 'too soon' : signIn
  }
}
