/**
 * The device's key-value storage, lasting or for this tab alone. Browsers refuse it in private windows,
 * with cookies blocked or when it is full; what we keep there is never worth an error on screen.
 */
function guarded(area: () => Storage) {
  return {
    get(key: string): string | null {
      try {
        return area().getItem(key)
      } catch {
        return null
      }
    },

    /** Answers false when nothing was stored. */
    set(key: string, value: string): boolean {
      try {
        area().setItem(key, value)
        return true
      } catch {
        return false
      }
    },

    remove(key: string): void {
      try {
        area().removeItem(key)
      } catch {
        // Nothing was stored, so nothing is left.
      }
    },
  }
}

export const deviceStorage = guarded(() => window.localStorage)
export const tabStorage = guarded(() => window.sessionStorage)
