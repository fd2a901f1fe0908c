import { randomUUID } from 'node:crypto'
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { BrowserContext } from '@playwright/test'
import { TestKey } from '../../service/agents/TestKey.ts'
import type {
  AgentBridge,
  AgentPermissionMode,
  AgentRuntimeStatus,
  CodexModel,
  HarnessTurn,
} from '../../src/contracts/agents/desktopBridge.ts'
import { DEFAULT_SELECTION_TOOLBAR } from '../../src/contracts/settings/desktopSettings.ts'
import { StandInEngine } from './StandInEngine.ts'

/** They take functions or files, which only the page has. */
type OfPage = 'onAgentEvent' | 'onQuickToolCodexEvent' | 'onTextSelection' | 'registerAgentAttachment'
type Operations = Omit<AgentBridge, OfPage>

type Channel = 'agentEvent' | 'quickToolEvent' | 'selection'

interface StandInWindow extends Window {
  callStandIn(name: string, values: unknown[]): Promise<unknown>
  hearStandIn(channel: Channel, message: unknown): void
}

const models: CodexModel[] = ['Small', 'Large'].map((displayName, index) => ({
  id: displayName.toLowerCase(),
  model: `codex-${displayName.toLowerCase()}`,
  displayName,
  isDefault: index === 1,
  supportedReasoningEfforts: ['low', 'high'].map((reasoningEffort) => ({ reasoningEffort, description: '' })),
  defaultReasoningEffort: 'low',
  serviceTiers: [{ id: 'fast', name: 'Fast' }],
}))

/**
 * The desktop application, as a page sees it. Its key and its agents are real and live in the test's process; a page of
 * another context with the same account is the phone.
 */
export class StandInComputer {
  readonly engine = new StandInEngine()
  readonly #key: TestKey
  #context: BrowserContext | undefined
  permissionMode: AgentPermissionMode = 'risk_based'
  workspaceRoot: string | undefined = this.engine.folder
  codex: AgentRuntimeStatus = { available: true, compatible: true, version: '1.0.0' }
  /** Agents begin their sessions after it. */
  isReady: Promise<unknown> = Promise.resolve()
  /** The system's permission. */
  seesSelectedText = true
  /** Operations that the page has called for the system: opened addresses, copied texts, sizes of its window. */
  readonly calls: { name: string; value?: unknown }[] = []

  constructor(name: string) {
    this.#key = new TestKey(name)
  }

  /** Gives all pages of a context the bridge to this computer, before their scripts run. */
  async install(context: BrowserContext, serviceOrigin: string) {
    this.#context = context
    await context.exposeFunction(
      'callStandIn',
      (name: keyof Operations | 'saveAttachment', values: never[]) =>
        name === 'saveAttachment'
          ? this.#saveAttachment(...(values as unknown as [string, number[]]))
          : (this.#operations[name] as (...values: never[]) => Promise<unknown>)(...values),
    )
    await context.addInitScript(addBridge, { names: Object.keys(this.#operations), serviceOrigin })
  }

  /** Selects text in another application. */
  async select(text: string, application: unknown = { name: 'Reader' }) {
    await this.#tell('selection', { text, config: DEFAULT_SELECTION_TOOLBAR, application })
  }

  async #tell(channel: Channel, message: unknown) {
    for (const page of this.#context?.pages() ?? []) {
      // A page that reloads hears nothing, as with the real one.
      await page
        .evaluate(([to, what]) => (window as unknown as StandInWindow).hearStandIn(to, what), [
          channel,
          message,
        ] as const)
        .catch(() => {})
    }
  }

  /** One after the other, or short events would overtake long ones. */
  #told = Promise.resolve()

  async #run(turn: HarnessTurn) {
    const terminalEvent = await this.engine.run(turn, (event) => {
      this.#told = this.#told.then(() => this.#tell('agentEvent', { sessionId: turn.sessionId, event }))
    })
    return { terminalEvent }
  }

  async #saveAttachment(name: string, bytes: number[]) {
    const path = join(this.engine.folder, `${randomUUID()}-${name}`)
    writeFileSync(path, Buffer.from(bytes))
    return { path, size: bytes.length }
  }

  readonly #config = async () => {
    const { permissionMode, workspaceRoot } = this
    return { permissionMode, workspaceRoot }
  }

  readonly #note =
    (name: string) =>
    async (value?: unknown): Promise<void> => {
      this.calls.push({ name, value })
    }

  readonly #operations: Operations = {
    signAgentChallenge: async (challenge) => this.#key.sign(challenge),
    getAgentConfig: this.#config,
    getAgentStatus: async () => this.codex,
    setAgentPermissionMode: async (mode) => {
      this.permissionMode = mode
      return this.#config()
    },
    selectAgentWorkspace: async () => {
      this.workspaceRoot = this.engine.folder
      return this.workspaceRoot
    },
    createCodexSession: async (request) => {
      this.calls.push({ name: 'createCodexSession' })
      await this.isReady
      return this.engine.open(request)
    },
    createDeepSeekSession: async (request) => this.engine.open(request),
    createPiSession: async (request) => this.engine.open(request),
    closeAgentSession: async (sessionId) => {
      this.calls.push({ name: 'closeAgentSession' })
      this.engine.close(sessionId)
    },
    startAgentTurn: (turn) => this.#run(turn),
    cancelAgentTurn: async (sessionId) => this.engine.cancel(sessionId),
    resolveAgentApproval: async ({ resolution }) => this.engine.resolve(resolution),
    prepareCodex: async () => {},
    listCodexModels: async () => models,
    revealPath: this.#note('revealPath'),
    runQuickToolCodex: async ({ input }) => ({ text: `Codex was asked:\n${input}` }),
    cancelQuickToolCodex: this.#note('cancelQuickToolCodex'),
    configureTextSelection: async ({ requestPermission, ...settings }) => {
      this.calls.push({ name: 'configureTextSelection', value: settings })
      return { permissionGranted: this.seesSelectedText }
    },
    resizeQuickTool: this.#note('resizeQuickTool'),
    hideQuickTool: this.#note('hideQuickTool'),
    copyText: this.#note('copyText'),
    disableTextSelectionForCurrentApp: async () => ({
      ...DEFAULT_SELECTION_TOOLBAR,
      disabledApps: [{ bundleId: 'example.reader', name: 'Reader' }],
    }),
    openTextSelectionSettings: this.#note('openTextSelectionSettings'),
    getTextSelectionApplicationIcons: async () => ({}),
    selectDisabledTextSelectionApps: async () => [{ bundleId: 'example.reader', name: 'Reader' }],
    openAccessibilitySettings: this.#note('openAccessibilitySettings'),
  }
}

/** Runs in the page. */
function addBridge({ names, serviceOrigin }: { names: string[]; serviceOrigin: string }) {
  localStorage.setItem('quenzoEndpoint', JSON.stringify(serviceOrigin))
  const page = window as unknown as StandInWindow
  const listeners: Record<Channel, Set<(message: never) => void>> = {
    agentEvent: new Set(),
    quickToolEvent: new Set(),
    selection: new Set(),
  }
  page.hearStandIn = (channel, message) => {
    for (const listener of listeners[channel]) listener(message as never)
  }
  const listen = (channel: Channel) => (listener: (message: never) => void) => {
    listeners[channel].add(listener)
    return () => listeners[channel].delete(listener)
  }
  const operations = names.map((name) => [name, (...values: unknown[]) => page.callStandIn(name, values)])
  Object.assign(window, {
    quenzoDesktop: {
      platform: 'linux',
      signIn: async () => ({ ok: false }),
      openExternal: () => {},
      ...Object.fromEntries(operations),
      onAgentEvent: listen('agentEvent'),
      onQuickToolCodexEvent: listen('quickToolEvent'),
      onTextSelection: listen('selection'),
      registerAgentAttachment: async (file: File) =>
        page.callStandIn('saveAttachment', [file.name, [...new Uint8Array(await file.arrayBuffer())]]),
    },
  })
}
