import { hostSessionPrefix } from '../../contracts/apps/hostSession.ts'
import { handleUnauthorized } from '../../stores/user/handleUnauthorized.ts'
import { toDeviceTime } from '../../transport/serviceTime.ts'
import { LeastRecentlyUsed } from '../release/LeastRecentlyUsed.ts'
import {
  apiBase,
  type InstalledRelease,
  type RequestOptions,
  runtimeAddress,
} from '../release/runtimeAddress.ts'
import { shareRequest } from '../release/shareRequest.ts'
import { fetchAppData } from './fetchAppData.ts'
import { pathSegment } from './pathSegment.ts'

interface KeptSession {
  accessToken: string
  /** Milliseconds since the epoch. */
  expiresAt: number
}

/** Shared sessions of all Apps, so that prefetched ones open without a delay. */
const sharedSessions = {
  kept: new LeastRecentlyUsed<KeptSession>(64),
  pending: new Map<string, Promise<KeptSession>>(),
}

/** The minimum remaining lifetime of a reused session, in milliseconds. */
const leastLife = 15_000

const isFresh = (session: KeptSession | undefined) =>
  session !== undefined && session.expiresAt - Date.now() > leastLife

/**
 * Accesses an App's data. The App itself never gets the token. An App that is updated elsewhere while it is open goes on with
 * the session of the new release: otherwise it would lose what it has not saved yet.
 */
export class AppDataSession {
  #release: InstalledRelease
  readonly #apiBase: string
  readonly #fetcher: typeof fetch
  /** Not shared if a custom fetcher is used. */
  readonly #sessions: typeof sharedSessions

  constructor(release: InstalledRelease, { apiBaseUrl, fetcher }: RequestOptions = {}) {
    this.#release = release
    this.#apiBase = apiBase(apiBaseUrl)
    this.#fetcher = fetcher ?? fetchAppData
    this.#sessions = fetcher ? { kept: new LeastRecentlyUsed(1), pending: new Map() } : sharedSessions
  }

  get #key() {
    const { installationId, releaseId, target } = this.#release
    return [this.#apiBase, installationId, releaseId, target].join('\u001f')
  }

  /** Opens a session before its first use. */
  async prewarm(): Promise<void> {
    await this.#open()
  }

  /** Sends a request. Retries once with a new session if the old one has expired. */
  async request(path: string, { headers, ...init }: RequestInit = {}): Promise<Response> {
    const send = async () => {
      const { accessToken } = await this.#open()
      return this.#fetcher(`${this.#apiBase}/api/extensions/data${path}`, {
        ...init,
        credentials: 'omit',
        headers: { ...Object.fromEntries(new Headers(headers)), authorization: `Bearer ${accessToken}` },
      })
    }
    const response = await send()
    if (response.status !== 401 || init.signal?.aborted) return response
    this.#sessions.kept.delete(this.#key)
    return send()
  }

  async #open(): Promise<KeptSession> {
    const kept = this.#sessions.kept.get(this.#key)
    if (kept && isFresh(kept)) return kept
    // Without the caller's signal, because other callers may wait for the same session.
    return shareRequest(this.#sessions.pending, this.#key, async () => {
      const session = await this.#requestSession()
      this.#sessions.kept.set(this.#key, session)
      return session
    })
  }

  async #requestSession(): Promise<KeptSession> {
    const { installationId, releaseId, target } = this.#release
    const address = `${this.#apiBase}/api/app-runtime/${pathSegment(installationId)}/${pathSegment(target)}/session`
    const response = await this.#fetcher(address, {
      method: 'POST',
      credentials: 'include',
      headers: { Accept: 'application/json', 'Content-Type': 'application/json' },
      body: JSON.stringify({ releaseId }),
    })
    if (response.status === 409) {
      const installed = await this.#findInstalled()
      if (installed === releaseId) throw new Error('AUTHORIZATION_CHANGED')
      this.#release = { ...this.#release, releaseId: installed }
      return this.#requestSession()
    }
    // The App would go on showing what it has loaded.
    if (response.status === 401) handleUnauthorized('Unauthorized')
    if (!response.ok) throw new Error(`HTTP_${response.status}`)
    const answer = await response.json().catch(() => undefined)
    const expiresAt = Date.parse(answer?.expiresAt)
    const isValid =
      typeof answer?.accessToken === 'string' &&
      answer.accessToken.startsWith(hostSessionPrefix) &&
      answer.releaseId === releaseId &&
      !Number.isNaN(expiresAt)
    if (!isValid) throw new Error('INVALID_HOST_SESSION')
    // With a clock that is ahead, each session would have ended at once.
    return { accessToken: answer.accessToken, expiresAt: toDeviceTime(expiresAt) }
  }

  /** Returns the id of the release that is installed by now. */
  async #findInstalled(): Promise<string> {
    const address = `${runtimeAddress(this.#release, this.#apiBase)}/metadata`
    const response = await this.#fetcher(address, { credentials: 'include' })
    if (!response.ok) throw new Error('AUTHORIZATION_CHANGED')
    return (await response.json()).releaseId
  }
}

/** Reads the error code of a refused request. */
export async function refusalOf(response: Response): Promise<string> {
  const answer = await response.json().catch(() => undefined)
  return typeof answer?.error === 'string' ? answer.error.toUpperCase() : `HTTP_${response.status}`
}
