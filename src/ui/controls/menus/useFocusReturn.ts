import {
  createContext,
  type RefObject,
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useState,
} from 'react'
import { isFocusElsewhere } from './isFocusElsewhere.ts'

interface OpenMenu {
  /** False while the menu fades out. */
  isOpen: boolean
  close: () => void
  /** Empty for menus that open without a trigger of the kit. */
  trigger: RefObject<HTMLButtonElement | null>
}

/** The menu around a surface. Submenus have none: the kit leads the focus between them. */
export const MenuState = createContext<OpenMenu | undefined>(undefined)

/** Finds what gets the focus once a menu has closed, in place of what opened it. False leaves the focus where it is. */
export type FinalFocus = false | (() => HTMLElement | null | undefined)

/** Leads to the text that people have pressed. The press itself only closes the menu, and takes the focus from all texts. */
function focusText({ target, clientX, clientY }: PointerEvent) {
  const text =
    target instanceof Element &&
    target.closest<HTMLElement>('[contenteditable="true"], :is(input, textarea):read-write')
  if (!text || text === document.activeElement) return
  text.focus({ preventScroll: true })
  const caret = text.isContentEditable && document.caretPositionFromPoint?.(clientX, clientY)
  // An editor that gets the focus first puts its caret back to where it was.
  if (caret) setTimeout(() => window.getSelection()?.setPosition(caret.offsetNode, caret.offset))
}

/** In the button of the menu, the next letters would open it again, and choose its entries. */
function usePressOnText(isOpen: boolean) {
  useEffect(() => {
    if (!isOpen) return
    const notice = ({ target, pointerType }: PointerEvent) => {
      const isInMenu = target instanceof Element && target.closest('[role="menu"]')
      // A finger closes the menu without opening the keyboard.
      if (!isInMenu && pointerType === 'mouse')
        document.addEventListener('pointerup', focusText, { capture: true, once: true })
    }
    document.addEventListener('pointerdown', notice, { capture: true })
    return () => document.removeEventListener('pointerdown', notice, { capture: true })
  }, [isOpen])
}

/**
 * Gives the focus back as soon as a menu closes, unless a dialog or field that an entry opened has it already. What loads later
 * takes the focus when it opens. The kit would give it back after the menu has faded out, and take it from them.
 */
export function useFocusReturn(finalFocus?: FinalFocus) {
  const { isOpen, trigger } = use(MenuState) ?? { isOpen: false }
  const [before] = useState(() => document.activeElement)
  usePressOnText(isOpen)
  const returnFocus = useEffectEvent(() => {
    if (finalFocus === false) return
    const target = (finalFocus ? finalFocus() : trigger?.current) ?? before
    // Not before the page has rendered: React would put the focus back into the menu.
    queueMicrotask(() => {
      if (target instanceof HTMLElement && !isFocusElsewhere()) target.focus({ preventScroll: true })
    })
  })
  useLayoutEffect(() => (isOpen ? () => returnFocus() : undefined), [isOpen])
  // Once more when it has faded out: a press outside closes it, and then takes the focus to the page.
  useLayoutEffect(() => () => returnFocus(), [])
}
