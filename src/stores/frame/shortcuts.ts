import { isAppleSystem } from '../../platform/appleSystem.ts'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'

/** Accelerators: modifiers and a key, joined by "+". */
const defaults = { globalSearch: 'CommandOrControl+K', randomWalk: 'Alt+R' }

type Shortcuts = typeof defaults

/** The defaults with the device's own shortcuts. Read them at each use: a change applies at once. */
export function loadShortcuts(): Shortcuts {
  const stored: unknown = safeParse(deviceStorage.get('quenzo-app-shortcuts') ?? '')
  if (typeof stored !== 'object' || stored === null) return defaults
  const own = Object.entries(stored).filter(([name, value]) => name in defaults && typeof value === 'string')
  return { ...defaults, ...Object.fromEntries(own) }
}

type KeyPress = Pick<KeyboardEvent, 'key' | 'code' | 'altKey' | 'shiftKey' | 'ctrlKey' | 'metaKey'>

export function matchShortcut(event: KeyPress, accelerator: string): boolean {
  const parts = accelerator.toLowerCase().split('+')
  const key = parts.at(-1) ?? ''
  return (
    isKey(event, key) &&
    event.altKey === parts.includes('alt') &&
    event.shiftKey === parts.includes('shift') &&
    (event.ctrlKey || event.metaKey) === parts.includes('commandorcontrol')
  )
}

/** On keyboards of other scripts, and where a modifier changes the character, the position of the key counts. */
const isKey = ({ key, code }: KeyPress, wanted: string) =>
  key.toLowerCase() === wanted || (!/^[\x20-\x7e]$/.test(key) && code === `Key${wanted.toUpperCase()}`)

const appleSigns = { 'CommandOrControl+': '⌘', 'Alt+': '⌥', 'Shift+': '⇧' }

/** For placeholders and tooltips. */
export const formatShortcut = (accelerator: string, isApple = isAppleSystem): string =>
  isApple
    ? Object.entries(appleSigns).reduce((text, [name, sign]) => text.replace(name, sign), accelerator)
    : accelerator.replace('CommandOrControl+', 'Ctrl+')
