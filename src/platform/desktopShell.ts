import type { AgentBridge } from '../contracts/agents/desktopBridge.ts'

/** The bridge that the desktop application offers to the page. Older applications have less of it. */
export interface DesktopShell extends Partial<AgentBridge> {
  platform: string
  /** Signs in through the system's browser. */
  signIn(request: { provider: string; apiURL: string }): Promise<{ ok: boolean; error?: string }>
  /** Tells the companion window that its user's activity has changed. */
  refreshCompanion?(): void
  /** For the companion window: subscribes to `refreshCompanion`. Returns an unsubscribe function. */
  onCompanionRefresh?(refresh: () => void): () => void
  setCompanionVisible?(isVisible: boolean): void
  /** For the companion window: brings the main one forward, on its page or on the AI chat. */
  focusMainWindow?(place: 'main' | 'chat'): void
  /** Opens an App of the toolbar in a window of the system, which shows `/desktop-app-window?key=KEY`. */
  openExtensionWindow?(window: ExtensionWindow): Promise<unknown>
  /** These subscribe, and return an unsubscribe function. The first is for such a window, the others for the main one. */
  onExtensionWindowMaximized?(listener: (isMaximized: boolean) => void): () => void
  onExtensionWindowClosed?(listener: (key: string) => void): () => void
  onExtensionWindowState?(listener: (change: { key: string; state: ExtensionState }) => void): () => void
  /** For such a window: the shell does it, and tells how large the window is then. */
  controlExtensionWindow?(
    action: 'minimize' | 'toggle-maximized' | 'close',
  ): Promise<{ maximized: boolean } | undefined>
  /** For such a window: tells the main one what the App is doing. */
  setExtensionWindowState?(state: ExtensionState): void
  /** Subscribes to clicks on the companion window that open the assistant. Returns an unsubscribe function. */
  onCompanionChat?(open: () => void): () => void
  /** Opens an address with the system's default program. */
  openExternal?(address: string): void
  /** Subscribes to navigation from the application's own menus. Returns an unsubscribe function. */
  onNavigate?(navigate: (path: string) => void): () => void
  /** These three return a record of the shell's own making: `normalizeUpdateState` reads it. */
  getUpdateState?(): Promise<unknown>
  checkForUpdates?(): Promise<unknown>
  downloadUpdate?(): Promise<unknown>
  /** Installs the downloaded version and restarts. */
  installUpdate?(): Promise<unknown>
  /** Opens the page of the application in its store. */
  openAppStore?(): Promise<unknown>
  /** Subscribes to the states that the shell's updater goes through. Returns an unsubscribe function. */
  onUpdateState?(listener: (state: unknown) => void): (() => void) | undefined
}

interface ExtensionWindow {
  key: string
  title: string
  width: number
  height: number
  minWidth: number
  minHeight: number
  maxWidth?: number
  maxHeight?: number
  resizable: boolean
}

interface ExtensionState {
  playing: boolean
  label: string
}

declare global {
  interface Window {
    quenzoDesktop?: DesktopShell
    /** Set by the desktop application's runtime, also in windows that get no bridge. */
    quenzoDesktopRuntime?: unknown
  }
}

export const desktopShell = () => (typeof window === 'undefined' ? undefined : window.quenzoDesktop)

const runsAgents = (shell: DesktopShell): shell is DesktopShell & AgentBridge =>
  shell.startAgentTurn !== undefined

/** The desktop application's bridge to agents on this computer, if it has one. */
export function agentBridge(): AgentBridge | undefined {
  const shell = desktopShell()
  return shell && runsAgents(shell) ? shell : undefined
}

/** Whether the desktop application's bridge is available. */
export const isDesktopApp = () => desktopShell() !== undefined

/** Also true in windows of the desktop application that get no bridge. */
export function isDesktopShell(): boolean {
  if (typeof window === 'undefined') return false
  return window.quenzoDesktop !== undefined || window.quenzoDesktopRuntime !== undefined
}
