import { isAppleSystem } from '../platform/appleSystem.ts'

type Pressed = Pick<KeyboardEvent, 'key' | 'code' | 'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey'>

const signs: Record<string, string> = { '.': 'period', '>': 'period', ',': 'comma' }

/**
 * By what the key writes: where letters stand elsewhere, the key of another letter would be taken for a shortcut.
 * Digits, letters of other scripts and most signs above others are known by their place alone.
 */
function nameOf({ key, code, shiftKey }: Pressed): string {
  const byPlace = code.replace(/^(Key|Digit|Numpad)/, '').toLowerCase()
  if (/^\d$/.test(byPlace)) return byPlace
  const isKnown = /^[a-z]$/i.test(key) || (!shiftKey && /^[!-~]$/.test(key))
  return signs[key] ?? (isKnown ? key.toLowerCase() : byPlace)
}

/** "mod+shift+x". Control is an ordinary key of text on Apple systems, and the Windows key belongs to the system. */
export function pressedKeys(pressed: Pressed, isApple = isAppleSystem): string {
  const { ctrlKey, metaKey, altKey, shiftKey } = pressed
  const [mod, foreign] = isApple ? [metaKey, ctrlKey] : [ctrlKey, metaKey]
  return [foreign && 'foreign', mod && 'mod', altKey && 'alt', shiftKey && 'shift', nameOf(pressed)]
    .filter(Boolean)
    .join('+')
}
