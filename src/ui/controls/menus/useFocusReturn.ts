import {
  createContext,
  type RefObject,
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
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

/** The text at a place on the page, which people write into after they have pressed it. */
const textAt = ({ clientX, clientY }: PointerEvent) =>
  document
    .elementFromPoint(clientX, clientY)
    ?.closest<HTMLElement>('[contenteditable="true"], :is(input, textarea):read-write')

function focusText(text: HTMLElement, { clientX, clientY }: PointerEvent) {
  const caret = text.isContentEditable && document.caretPositionFromPoint?.(clientX, clientY)
  if (caret) window.getSelection()?.setPosition(caret.offsetNode, caret.offset)
  text.focus({ preventScroll: true })
}

/** The press outside of the menus that closes them. */
function usePressBeside(isOpen: boolean) {
  const press = useRef<PointerEvent>(undefined)
  useEffect(() => {
    if (!isOpen) return
    press.current = undefined
    const notice = (event: PointerEvent) => {
      const isInMenu = event.target instanceof Element && event.target.closest('[role="menu"]')
      press.current = isInMenu ? undefined : event
    }
    document.addEventListener('pointerdown', notice, { capture: true })
    return () => document.removeEventListener('pointerdown', notice, { capture: true })
  }, [isOpen])
  return press
}

/**
 * Gives the focus back as soon as a menu closes, unless a dialog or field that an entry opened has it already. What loads later
 * takes the focus when it opens. The kit would give it back after the menu has faded out, and take it from them.
 */
export function useFocusReturn(finalFocus?: FinalFocus) {
  const { isOpen, trigger } = use(MenuState) ?? { isOpen: false }
  const [before] = useState(() => document.activeElement)
  const pressBeside = usePressBeside(isOpen)
  const returnFocus = useEffectEvent(() => {
    if (finalFocus === false) return
    const target = (finalFocus ? finalFocus() : trigger?.current) ?? before
    // Not before the page has rendered: React would put the focus back into the menu.
    queueMicrotask(() => {
      if (isFocusElsewhere()) return
      // The press only closes the menu, but the next letters are for the text below: in a button, they would open the menu again,
      // and choose its entries.
      const press = pressBeside.current
      const text = press && textAt(press)
      if (text) focusText(text, press)
      else if (target instanceof HTMLElement) target.focus({ preventScroll: true })
    })
  })
  useLayoutEffect(() => (isOpen ? () => returnFocus() : undefined), [isOpen])
  // Once more when it has faded out: a press outside closes it, and then takes the focus to the page.
  useLayoutEffect(() => () => returnFocus(), [])
}
