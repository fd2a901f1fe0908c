import { useEffect, useEffectEvent } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { overlayBackManager } from '../../ui/controls/back/OverlayBackManager.ts'

/** Calls `onKey` for keys that are meant for the files: not in a dialog, a menu or a text field. It returns whether it has used the key. */
export function usePageKeys(onKey: (event: KeyboardEvent) => boolean) {
  const react = useEffectEvent((event: KeyboardEvent) => {
    const { target } = event
    if (event.defaultPrevented || isForInputMethod(event) || !overlayBackManager.isForPage) return
    if (target instanceof Element && target.closest('input, textarea, [contenteditable="true"]')) return
    if (onKey(event)) event.preventDefault()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => react(event)
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [])
}

/** "mod+a" for Ctrl+A or Command+A, "F2" for the key alone. */
export function shortcutOf({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent) {
  if (shiftKey || altKey) return ''
  if (ctrlKey || metaKey) return `mod+${key.toLowerCase()}`
  // So it is called on Macs.
  return key === 'Backspace' ? 'Delete' : key
}
