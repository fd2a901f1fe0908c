import { screenCodeFailed } from '../ui/loadScreenCode.ts'

const storageKey = 'quenzo:asset-load-recovery'
const minReloadInterval = 30_000

interface RecoveryEnvironment {
  addEventListener(type: string, listener: (event: Event) => void): void
  removeEventListener(type: string, listener: (event: Event) => void): void
  storage: {
    get(key: string): string | null
    /** Returns false if nothing was stored. */
    set(key: string, value: string): boolean
  }
  reload(): void
  /** Whether this page load is a reload. */
  isReload(): boolean
  isOnline(): boolean
  now?(): number
}

/**
 * Reloads the page when code fails to load: after a deployment, the old files are gone. A second failure within 30 seconds
 * shows the error screen, or a broken deployment would cause a reload loop. Returns a cleanup function.
 */
export function installAssetLoadRecovery(environment: RecoveryEnvironment): () => void {
  const { storage, now = Date.now } = environment
  let reloading = false

  function recover(event: Event) {
    if (reloading) {
      event.preventDefault()
      return
    }
    // Offline, a reload would only lose the current screen.
    if (!environment.isOnline()) return
    const last = Number(storage.get(storageKey)) || 0
    if (last > 0 && now() - last < minReloadInterval) return
    // Without storage, only the navigation type tells of an earlier attempt.
    if (!storage.set(storageKey, String(now())) && environment.isReload()) return
    event.preventDefault()
    reloading = true
    environment.reload()
  }

  environment.addEventListener(screenCodeFailed, recover)
  return () => environment.removeEventListener(screenCodeFailed, recover)
}
