import { closeNoteMenu, noteMenu } from './noteMenu.ts'

/** Milliseconds in which a command removes its card, if it does. */
const patience = 3000

/**
 * When a command removes the card with the focused menu button, the button of the next card gets the focus. Otherwise
 * people without a mouse would begin at the top of the page again.
 */
export function passFocusOn(button: Element) {
  const cards = [...document.querySelectorAll('article')]
  const place = cards.findIndex((card) => card.contains(button))
  const next = cards[place + 1] ?? cards[place - 1]
  const observer = new MutationObserver(() => {
    if (button.isConnected) return
    // Enter, pressed twice, has opened the menu once more.
    if (noteMenu.get().isOpen && noteMenu.get().anchor === button) closeNoteMenu()
    // The card may be gone before the menu is, which has the focus until then.
    if (document.activeElement !== document.body) return
    observer.disconnect()
    next?.querySelector<HTMLElement>('button[aria-haspopup="menu"]')?.focus({ preventScroll: true })
  })
  observer.observe(document.body, { childList: true, subtree: true })
  setTimeout(() => observer.disconnect(), patience)
}
