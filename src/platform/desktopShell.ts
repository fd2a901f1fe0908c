/** The bridge that the desktop application offers to the page. */
export interface DesktopShell {
  platform: string
  /** Signs in through the system's browser. */
  signIn(request: { provider: string; apiURL: string }): Promise<{ ok: boolean; error?: string }>
  /** Tells the companion window that its user's activity has changed. */
  refreshCompanion?(): void
  /** For the companion window: subscribes to `refreshCompanion`. Returns an unsubscribe function. */
  onCompanionRefresh?(refresh: () => void): () => void
  setCompanionVisible?(isVisible: boolean): void
  /** Opens an address with the system's default program. */
  openExternal?(address: string): void
  /** Subscribes to navigation from the application's own menus. Returns an unsubscribe function. */
  onNavigate?(navigate: (path: string) => void): () => void
}

declare global {
  interface Window {
    quenzoDesktop?: DesktopShell
    /** Set by the desktop application's runtime, also in windows that get no bridge. */
    quenzoDesktopRuntime?: unknown
  }
}

export const desktopShell = () => (typeof window === 'undefined' ? undefined : window.quenzoDesktop)

/** Whether the desktop application's bridge is available. */
export const isDesktopApp = () => desktopShell() !== undefined

/** Also true in windows of the desktop application that get no bridge. */
export function isDesktopShell(): boolean {
  if (typeof window === 'undefined') return false
  return window.quenzoDesktop !== undefined || window.quenzoDesktopRuntime !== undefined
}
