import type { AgentBridge, HarnessSession } from '../../contracts/agents/desktopBridge.ts'
import type { HarnessId } from '../../contracts/agents/harnesses.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { AgentCredentials } from './AgentCredentials.ts'

interface CachedSession extends HarnessSession {
  lastUsedAt: number
  isBusy: boolean
}

interface SessionRequest {
  runtime: HarnessId
  conversationId: string
  deviceId: string
  /** The chat model for DeepSeek and Pi. Codex has its own models. */
  modelId?: string
}

/** Milliseconds. The harness ends an unused session after ten minutes. */
const longestRest = 540_000
const mostSessions = 2

const creators = {
  codex: 'createCodexSession',
  pi: 'createPiSession',
  deepseek: 'createDeepSeekSession',
} as const satisfies Record<HarnessId, keyof AgentBridge>

/** The harness sessions on this computer. Reuses a conversation's session, which knows the earlier questions. */
export class HarnessSessions {
  readonly #credentials: AgentCredentials
  readonly #cached = new Map<string, CachedSession>()
  #generation = 0

  constructor(credentials = new AgentCredentials()) {
    this.#credentials = credentials
  }

  /** Returns a cached or new session, marked as busy until `release`. */
  async open(bridge: AgentBridge, request: SessionRequest): Promise<HarnessSession> {
    const check = this.#watch()
    const { runtime, conversationId, modelId = '' } = request
    const [credential, config] = await Promise.all([this.#credentials.get(), bridge.getAgentConfig()])
    check()
    const { workspaceRoot = '', permissionMode } = config
    const key = [credential.id, runtime, conversationId, workspaceRoot, permissionMode, modelId].join(':')
    const known = this.#cached.get(key)
    if (known && Date.now() - known.lastUsedAt < longestRest) {
      Object.assign(known, { lastUsedAt: Date.now(), isBusy: true })
      return known
    }
    if (known) this.end(bridge, known.sessionId)
    this.#makeRoom(bridge)

    const root = workspaceRoot || (await bridge.selectAgentWorkspace())
    if (!root) throw new Error(translations.t('agent-workspace-required'))
    const session = await this.create(bridge, request, root)
    this.#cached.set(key, { ...session, lastUsedAt: Date.now(), isBusy: true })
    return session
  }

  /** Returns a new session that continues the conversation's last one. It is not cached: the caller must close it. */
  async create(
    bridge: AgentBridge,
    { runtime, conversationId, deviceId, modelId }: SessionRequest,
    root: string,
  ): Promise<HarnessSession> {
    const check = this.#watch()
    const { token } = await this.#credentials.get()
    const place = { conversationId, deviceId }
    const binding = await apiClient.agentRun.binding.query(place).catch(() => null)
    check()
    const session = await bridge[creators[runtime]]({
      conversationId,
      root,
      quenzoToken: token,
      quenzoApiUrl: apiUrl('/'),
      ...(binding?.runtime === runtime && { bindingId: binding.bindingId }),
      ...(modelId && { modelId }),
    })
    try {
      check()
      const { bindingId } = session
      if (bindingId) await apiClient.agentRun.bindRuntime.mutate({ ...place, runtime, bindingId })
      check()
    } catch (error) {
      close(bridge, session.sessionId)
      throw error
    }
    return session
  }

  /** Returns a function that throws if the user has signed out since this call. */
  #watch() {
    const generation = this.#generation
    return () => {
      if (generation !== this.#generation) throw new Error('Agent session changed')
    }
  }

  #makeRoom(bridge: AgentBridge) {
    const idle = [...this.#cached.values()].filter(({ isBusy }) => !isBusy)
    idle.sort((one, other) => one.lastUsedAt - other.lastUsedAt)
    for (const { sessionId } of idle.slice(0, this.#cached.size - mostSessions + 1))
      this.end(bridge, sessionId)
  }

  /** Marks a session as idle after a turn, so that it can be reused. */
  release(sessionId: string) {
    const session = [...this.#cached.values()].find((cached) => cached.sessionId === sessionId)
    if (session) Object.assign(session, { lastUsedAt: Date.now(), isBusy: false })
  }

  end(bridge: AgentBridge, sessionId: string) {
    for (const [key, cached] of this.#cached) if (cached.sessionId === sessionId) this.#cached.delete(key)
    close(bridge, sessionId)
  }

  /** Closes idle sessions. Running answers continue when the user starts another conversation. */
  dispose(bridge: AgentBridge) {
    for (const { sessionId, isBusy } of [...this.#cached.values()]) if (!isBusy) this.end(bridge, sessionId)
  }

  /** Ends all sessions and deletes the token, so that the next user can't access them. */
  async signOut(bridge: AgentBridge) {
    this.#generation++
    for (const { sessionId } of [...this.#cached.values()]) this.end(bridge, sessionId)
    await this.#credentials.forget()
  }
}

function close(bridge: AgentBridge, sessionId: string) {
  bridge.closeAgentSession(sessionId).catch(() => {})
}
