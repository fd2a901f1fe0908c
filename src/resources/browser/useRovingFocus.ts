import {
  type FocusEvent,
  type KeyboardEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { inlineKey } from '../../platform/inlinePosition.ts'
import { overlayBackManager } from '../../ui/controls/back/OverlayBackManager.ts'

interface Keyed {
  key: string
}

/**
 * Roving tabindex: one entry of a view is in the tab order, and the arrow keys move from there. The next entry may not be
 * mounted yet, so it gets the focus after the next render.
 */
export function useRovingFocus(
  view: RefObject<HTMLElement | null>,
  entries: readonly Keyed[],
  columns: number,
) {
  const [focused, setFocused] = useState<{ key: string; index: number }>()
  const [wanted, setWanted] = useState<string>()
  const index = focused ? entries.findIndex(({ key }) => key === focused.key) : 0
  // After a deletion, the next file takes its index.
  const stop = index >= 0 ? index : Math.min(focused?.index ?? 0, entries.length - 1)
  const tabStop = entries[stop]?.key

  const focusEntry = (key: string) => {
    setFocused({ key, index: entries.findIndex((entry) => entry.key === key) })
    setWanted(key)
  }
  useLayoutEffect(() => {
    if (wanted === undefined) return
    setWanted(undefined)
    const entry = view.current?.querySelector<HTMLElement>(`[data-key="${CSS.escape(wanted)}"]`)
    entry?.focus({ preventScroll: true })
    entry?.scrollIntoView({ block: 'nearest' })
  }, [wanted, view])

  /** Returns whether the key was one of the arrows. */
  function moveFocus(event: KeyboardEvent): boolean {
    if (isShortcut(event)) return false
    const next = nextIndex(inlineKey(event.key), stop, entries.length, columns)
    if (next === undefined) return false
    const entry = entries[next]
    if (entry) focusEntry(entry.key)
    return true
  }

  // Focus falls back to the body when the focused file is removed, or a dialog closes that was opened from it.
  const isLost = () => document.activeElement === document.body
  const hadFocus = useRef(false)
  const takeUp = useEffectEvent(() => {
    // With the mouse, the list must not scroll to what follows a file that was moved.
    if (!overlayBackManager.isKeyPressed || !hadFocus.current || index >= 0 || !isLost()) return
    if (tabStop !== undefined) focusEntry(tabStop)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: checked whenever entries come and go
  useEffect(() => takeUp(), [entries])
  const onLostKey = useEffectEvent((event: globalThis.KeyboardEvent) => {
    if (!isLost() || event.defaultPrevented || isShortcut(event)) return
    if (!(event.key in steps) || tabStop === undefined) return
    event.preventDefault()
    focusEntry(tabStop)
  })
  useEffect(() => {
    const listen = (event: globalThis.KeyboardEvent) => onLostKey(event)
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [])

  function onFocus({ target }: FocusEvent) {
    const key = target.closest<HTMLElement>('[data-key]')?.dataset.key
    hadFocus.current = key !== undefined
    if (key !== undefined && key !== focused?.key) {
      setFocused({ key, index: entries.findIndex((entry) => entry.key === key) })
    }
  }
  return { tabStop, moveFocus, onFocus }
}

/** With these keys, the arrows are the browser's: Alt+← goes back. */
const isShortcut = (event: KeyboardEvent | globalThis.KeyboardEvent) =>
  event.altKey || event.ctrlKey || event.metaKey

const steps: Record<string, (columns: number) => number> = {
  ArrowLeft: () => -1,
  ArrowRight: () => 1,
  ArrowUp: (columns) => -columns,
  ArrowDown: (columns) => columns,
}

/** The index after an arrow key. Doesn't wrap around. */
export function nextIndex(key: string, index: number, count: number, columns: number): number | undefined {
  const step = steps[key]?.(columns)
  if (step === undefined) return undefined
  const next = index + step
  if (next < 0) return index
  if (next < count) return next
  // The last row is shorter: go to its end from the row above.
  const isAboveLastRow = Math.floor(index / columns) < Math.floor((count - 1) / columns)
  return isAboveLastRow ? count - 1 : index
}
