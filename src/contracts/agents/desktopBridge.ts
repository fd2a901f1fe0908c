import type { SelectionToolbarSettings } from '../settings/desktopSettings.ts'
import type { AgentEvent, DurableAgentEvent } from './agentEvent.ts'
import type { ApprovalResolution } from './fields.ts'
import type { DeviceCapability } from './vocabulary.ts'

/** What the desktop application answers to a challenge: all that the service needs to know the computer again. */
export interface SignedChallenge {
  challenge: string
  /** Of the challenge's text, by ECDSA with P-256 and SHA-256, in base64url. */
  signature: string
  /** SPKI in base64url. */
  publicKey: string
  name: string
  /** "darwin", "win32", "linux" or another system. */
  platform: string
  appVersion: string
  capabilities: DeviceCapability[]
}

export type AgentPermissionMode = 'request_approval' | 'risk_based' | 'full_access'

export interface LocalAgentConfig {
  permissionMode: AgentPermissionMode
  /** The folder in which agents work. */
  workspaceRoot?: string
}

/** Whether Codex is on this computer, and can be used. */
export interface AgentRuntimeStatus {
  available: boolean
  compatible: boolean
  version?: string
  error?: string
}

export interface CodexModel {
  id: string
  model: string
  displayName: string
  isDefault: boolean
  supportedReasoningEfforts: { reasoningEffort: string; description: string }[]
  defaultReasoningEffort: string
  serviceTiers: { id: string; name: string }[]
  defaultServiceTier?: string
}

export interface HarnessSessionRequest {
  conversationId: string
  root: string
  /** Continues what the harness remembers of the conversation. */
  bindingId?: string
  /** An access token with which the harness reads and writes the user's notes. */
  quenzoToken: string
  /** Ends in "/". */
  quenzoApiUrl: string
}

export interface HarnessSession {
  sessionId: string
  bindingId?: string
}

export interface AgentAttachment {
  kind: 'image' | 'file'
  path: string
  name: string
  mediaType: string
}

export interface HarnessTurn {
  sessionId: string
  conversationId: string
  turnId: string
  executorEpoch: number
  input: string
  attachments?: AgentAttachment[]
  model?: string
  reasoningEffort?: string
  serviceTier?: string | null
}

export interface QuickToolCodexRequest {
  requestId: string
  input: string
  model?: string
  reasoningEffort?: string
  serviceTier: string | null
}

export interface QuickToolSelection {
  text: string
  config?: SelectionToolbarSettings
  /** Null if it isn't known. */
  application: unknown
}

type DisabledApps = SelectionToolbarSettings['disabledApps']
type StopListening = () => void

/** What the desktop application does for agents and for its toolbar on selected text. */
export interface AgentBridge {
  signAgentChallenge(challenge: string): Promise<SignedChallenge>
  getAgentConfig(): Promise<LocalAgentConfig>
  getAgentStatus(): Promise<AgentRuntimeStatus>
  setAgentPermissionMode(mode: AgentPermissionMode): Promise<LocalAgentConfig>
  /** Lets the user choose a folder. */
  selectAgentWorkspace(): Promise<string | undefined>

  createCodexSession(request: HarnessSessionRequest): Promise<HarnessSession>
  createDeepSeekSession(request: HarnessSessionRequest & { modelId?: string }): Promise<HarnessSession>
  createPiSession(request: HarnessSessionRequest & { modelId?: string }): Promise<HarnessSession>
  closeAgentSession(sessionId: string): Promise<void>
  /** The events of all sessions. */
  onAgentEvent(listener: (event: { sessionId: string; event: AgentEvent }) => void): StopListening
  /** Resolves at the end of the turn. */
  startAgentTurn(turn: HarnessTurn): Promise<{ terminalEvent?: DurableAgentEvent }>
  cancelAgentTurn(sessionId: string): Promise<void>
  resolveAgentApproval(answer: { sessionId: string; resolution: ApprovalResolution }): Promise<void>

  prepareCodex(access: Pick<HarnessSessionRequest, 'quenzoToken' | 'quenzoApiUrl'>): Promise<void>
  listCodexModels(): Promise<CodexModel[]>

  /** Makes a file readable for agents, by its path. */
  registerAgentAttachment(file: File): Promise<{ path: string; size: number }>
  /** Shows a file in the system's file manager. */
  revealPath(path: string): Promise<void>

  runQuickToolCodex(request: QuickToolCodexRequest): Promise<{ text: string }>
  onQuickToolCodexEvent(listener: (event: { requestId: string; event: AgentEvent }) => void): StopListening
  cancelQuickToolCodex(requestId: string): Promise<void>

  configureTextSelection(
    config: SelectionToolbarSettings & { requestPermission?: boolean },
  ): Promise<{ permissionGranted: boolean }>
  onTextSelection(listener: (selection: QuickToolSelection) => void): StopListening
  resizeQuickTool(size: { width: number; height: number }): Promise<void>
  hideQuickTool(): Promise<void>
  copyText(text: string): Promise<void>
  disableTextSelectionForCurrentApp(): Promise<SelectionToolbarSettings | undefined>
  openTextSelectionSettings(): Promise<void>
  /** Addresses of pictures by the applications' ids. */
  getTextSelectionApplicationIcons(apps: DisabledApps): Promise<Record<string, string>>
  selectDisabledTextSelectionApps(): Promise<DisabledApps>
  openAccessibilitySettings(): Promise<void>
}
