/** What the desktop application offers to the page that it shows. */
export interface DesktopShell {
  platform: string
  /** Signs in through the system's browser. */
  signIn(request: { provider: string; apiURL: string }): Promise<{ ok: boolean; error?: string }>
  /** Lets the companion look again at what its user does. */
  refreshCompanion?(): void
  /** In the companion's own window: hears when it should look again. Answers the function that ends this. */
  onCompanionRefresh?(refresh: () => void): () => void
  setCompanionVisible?(isVisible: boolean): void
  /** Hands an address to the system, which opens it with the program meant for it. */
  openExternal?(address: string): void
  /** Tells the paths to which the application's own menus lead. Answers the function that ends this. */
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

/** The desktop application can be asked for something. */
export const isDesktopApp = () => desktopShell() !== undefined

/** Also true in windows of the desktop application that get no bridge. */
export function isDesktopShell(): boolean {
  if (typeof window === 'undefined') return false
  return window.quenzoDesktop !== undefined || window.quenzoDesktopRuntime !== undefined
}
