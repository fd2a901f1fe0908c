import { randomBytes, randomInt, randomUUID } from 'node:crypto'
import { type TokenScope, tokenScopes } from '../../src/contracts/tokens/agentToken.ts'
import { ownCopy } from '../http/ownCopy.ts'

interface Decider {
  userId: string
  /** Of the browser's session. */
  signInId: string
}

interface DeviceSignIn {
  deviceCode: string
  userCode: string
  clientName: string
  requestedScopes: TokenScope[]
  expiresAt: number
  /** Address of the device. */
  address: string
  polledAt: number
  /** Set after the user has decided. Without scopes, access was denied. */
  decision?: Decider & { scopes: TokenScope[] }
  /** Whether the device has received the decision. */
  isAnswered?: boolean
}

export const codeMinutes = 10
/** Polling interval in seconds. */
export const pollSeconds = 5
/** Milliseconds. Allows for network delays between two polls. */
const tolerance = 1000

/** Per address, so that one client can't block others. */
const mostOpen = 100

/** No vowels, to avoid words, and no similar characters. */
const letters = 'BCDFGHJKLMNPQRSTVWXZ'
const digits = '23456789'

const pick = (characters: string) => characters[randomInt(characters.length)]
const newUserCode = () =>
  [
    ...Array.from({ length: 4 }, () => pick(letters)),
    '-',
    ...Array.from({ length: 4 }, () => pick(letters + digits)),
  ].join('')

/** Users may omit the hyphen or type a space. */
const asIssued = (typed: string) =>
  typed
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .replace(/^.{4}/, '$&-')

/** Pending device sign-ins. Kept in memory only: devices restart them after a restart of the service. */
export class DeviceSignIns {
  readonly #open = new Map<string, DeviceSignIn>()

  #clearExpired() {
    for (const [code, { expiresAt }] of this.#open) if (expiresAt <= Date.now()) this.#open.delete(code)
  }

  /** Returns undefined if the address has too many pending sign-ins. */
  begin(address: string, clientName: string, scope: string): DeviceSignIn | undefined {
    this.#clearExpired()
    const others = [...this.#open.values()].filter((signIn) => signIn.address === address)
    if (others.length >= mostOpen) return undefined
    const named = new Set(scope.split(/\s+/))
    const wanted = tokenScopes.filter((scope) => named.has(scope))
    const signIn: DeviceSignIn = {
      deviceCode: `${randomUUID()}${randomBytes(16).toString('base64url')}`,
      userCode: newUserCode(),
      clientName: ownCopy(clientName.trim().slice(0, 100)),
      requestedScopes: wanted.length > 0 ? wanted : ['note:read'],
      expiresAt: Date.now() + codeMinutes * 60_000,
      address,
      polledAt: 0,
    }
    this.#open.set(signIn.userCode, signIn)
    return signIn
  }

  /** Returns a sign-in that is waiting for a decision. */
  waiting(userCode: string): DeviceSignIn | undefined {
    this.#clearExpired()
    const signIn = this.#open.get(asIssued(userCode))
    return signIn?.decision ? undefined : signIn
  }

  /**
   * Returns the valid decision, or undefined for an unknown code. It can be changed until the device has received it.
   * Grants requested scopes only.
   */
  decide(userCode: string, decider: Decider, granted: readonly unknown[]): DeviceSignIn['decision'] {
    this.#clearExpired()
    const signIn = this.#open.get(asIssued(userCode))
    if (!signIn || (signIn.decision && signIn.decision.userId !== decider.userId)) return undefined
    if (!signIn.isAnswered) {
      const scopes = signIn.requestedScopes.filter((scope) => granted.includes(scope))
      signIn.decision = { ...decider, scopes }
    }
    return signIn.decision
  }

  /** Returns the state of a sign-in. A decision is returned once. */
  poll(deviceCode: string): DeviceSignIn | 'too soon' | undefined {
    this.#clearExpired()
    const signIn = [...this.#open.values()].find((one) => one.deviceCode === deviceCode)
    if (!signIn || signIn.isAnswered) return undefined
    if (signIn.decision) {
      signIn.isAnswered = true
      return signIn
    }
    const isTooSoon = Date.now() - signIn.polledAt < pollSeconds * 1000 - tolerance
    signIn.polledAt = Date.now()
    return isTooSoon ? 'too soon' : signIn
  }
}
