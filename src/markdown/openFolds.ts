/** Opens the folds around an element, which has no place to scroll to in a closed one. */
export function openFolds(element: Element) {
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
