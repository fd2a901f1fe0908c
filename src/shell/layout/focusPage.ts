/**
 * Gives the focus to the page, so that people without a mouse go on there. Only for the moment: after a click, a page that
 * could have the focus would take it, and Page Down would no longer scroll the list that was clicked.
 */
export function focusPage() {
  const main = document.querySelector('main')
  if (!main) return
  const release = () => main.removeAttribute('tabindex')
  main.tabIndex = -1
  main.focus({ preventScroll: true })
  main.addEventListener('blur', release, { once: true })
  main.addEventListener('pointerdown', release, { once: true, capture: true })
}
