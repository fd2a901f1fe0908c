import { isAppleSystem } from '../../../platform/appleSystem.ts'

type PressedKeys = Pick<KeyboardEvent, 'key' | 'code' | 'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey'>

/**
 * The pressed keys in the form "mod+shift+x". On Apple systems Control edits text and is no modifier of shortcuts;
 * elsewhere the Windows key belongs to the system.
 */
export function keyCombination(pressed: PressedKeys, isApple = isAppleSystem): string {
  const { ctrlKey, metaKey, altKey, shiftKey } = pressed
  const [mod, foreign] = isApple ? [metaKey, ctrlKey] : [ctrlKey, metaKey]
  return [foreign && 'foreign', mod && 'mod', altKey && 'alt', shiftKey && 'shift', keyName(pressed)]
    .filter(Boolean)
    .join('+')
}

const signs: Record<string, string> = { '.': 'period', '>': 'period', ',': 'comma' }

/**
 * Uses the character that the key produces, since `code` names another letter in other keyboard layouts. Digits,
 * non-Latin letters and most shifted signs are only recognisable by `code`.
 */
function keyName({ key, code, shiftKey }: PressedKeys): string {
  const byCode = code.replace(/^(Key|Digit|Numpad)/, '').toLowerCase()
  if (/^\d$/.test(byCode)) return byCode
  const isKnown = /^[a-z]$/i.test(key) || (!shiftKey && /^[!-~]$/.test(key))
  return signs[key] ?? (isKnown ? key.toLowerCase() : byCode)
}
