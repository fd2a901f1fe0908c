import { screenCodeFailed } from '../ui/controls/loadScreenCode.ts'

const record = 'quenzo:asset-load-recovery'
const shortestPause = 30_000

interface RecoveryEnvironment {
  addEventListener(type: string, listener: (event: Event) => void): void
  removeEventListener(type: string, listener: (event: Event) => void): void
  storage: {
    get(key: string): string | null
    /** Answers false when nothing was stored. */
    set(key: string, value: string): boolean
  }
  reload(): void
  /** Whether this very page load is a reload already. */
  isReload(): boolean
  isOnline(): boolean
  now?(): number
}

/**
 * After a deployment the old page asks for screens that are gone; one reload brings the new ones. A second
 * failure soon after must reach the error screen, or a broken deployment would reload the page without end.
 */
export function installAssetLoadRecovery(environment: RecoveryEnvironment): () => void {
  const { storage, now = Date.now } = environment
  let reloading = false

  function recover(event: Event) {
    if (reloading) {
      event.preventDefault()
      return
    }
    // Without connection a reload brings nothing back, and loses what is on screen.
    if (!environment.isOnline()) return
    const last = Number(storage.get(record)) || 0
    if (last > 0 && now() - last < shortestPause) return
    // Where the tab remembers nothing, the reload itself is the only mark of an earlier try.
    if (!storage.set(record, String(now())) && environment.isReload()) return
    event.preventDefault()
    reloading = true
    environment.reload()
  }

  environment.addEventListener(screenCodeFailed, recover)
  return () => environment.removeEventListener(screenCodeFailed, recover)
}
