/**
 * `localStorage` and `sessionStorage` without exceptions: browsers refuse them in private windows, with cookies blocked
 * or when full, and nothing that we store there is worth an error on screen.
 */
function safeStorage(area: () => Storage, report = (_key: string) => {}) {
  return {
    get(key: string): string | null {
      try {
        return area().getItem(key)
      } catch {
        return null
      }
    },

    /** Returns false when nothing was stored. */
    set(key: string, value: string): boolean {
      try {
        area().setItem(key, value)
        report(key)
        return true
      } catch {
        return false
      }
    },

    keys(): string[] {
      try {
        return Object.keys(area())
      } catch {
        return []
      }
    },

    remove(key: string): void {
      try {
        area().removeItem(key)
        report(key)
      } catch {
        // Nothing can be stored there either.
      }
    },
  }
}

let onChange = (_key: string) => {}

/** Sets who hears of each key that this page changes. */
export function watchDevice(listener: typeof onChange) {
  onChange = listener
}

export const deviceStorage = safeStorage(
  () => window.localStorage,
  (key) => onChange(key),
)
export const tabStorage = safeStorage(() => window.sessionStorage)

/** Parses a stored list without its empty items. Anything else is an empty list. */
export function parseList<Item>(text: string | null): Item[] {
  const value = safeParse(text ?? '')
  return Array.isArray(value) ? value.filter((item) => item !== null) : []
}

/** Parses stored JSON, or returns the text itself. Untyped: the caller knows what it has stored. */
export function safeParse(text: string) {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
