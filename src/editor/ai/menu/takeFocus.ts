/**
 * Moves the focus to the first button of a panel that has just appeared, if it was in the panel before it. Somebody who is
 * writing meanwhile would press that button with the next key. While an answer is awaited, the focus goes to the words that say
 * so: a second press of Enter would stop it.
 */
export function takeFocus(panel: HTMLElement | null) {
  const { activeElement } = document
  const isFree = !activeElement || activeElement === document.body || activeElement.closest('[data-ai-tools]')
  if (isFree)
    panel?.querySelector<HTMLElement>('[role=status][tabindex], button')?.focus({ preventScroll: true })
}
