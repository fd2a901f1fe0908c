/** Shows an element in a closed fold, or on another page of a table, where it has no place to scroll to. */
export function openFolds(element: Element) {
  delete element.closest('tr')?.dataset.otherPage
  for (let fold = element.closest('details'); fold; fold = fold.parentElement?.closest('details') ?? null) {
    fold.open = true
  }
}

// Paper can't be unfolded.
window.addEventListener('beforeprint', () => {
  const closed = document.querySelectorAll<HTMLDetailsElement>('.markdown-body details:not([open])')
  for (const fold of closed) fold.open = true
  const close = () => {
    for (const fold of closed) fold.open = false
  }
  window.addEventListener('afterprint', close, { once: true })
})
