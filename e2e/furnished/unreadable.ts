/** Runs inside the page: those of the given words that nobody can read there. */
export function unreadable(words: string[]): string[] {
  /** What is left of a text once all boxes around it have cut it off. */
  function visibleBox(text: Text) {
    const range = document.createRange()
    range.selectNodeContents(text)
    let { top, bottom, left, right } = range.getBoundingClientRect()
    for (let box = text.parentElement; box && box !== document.body; box = box.parentElement) {
      if (getComputedStyle(box).overflow === 'visible') continue
      const outer = box.getBoundingClientRect()
      top = Math.max(top, outer.top)
      bottom = Math.min(bottom, outer.bottom)
      left = Math.max(left, outer.left)
      right = Math.min(right, outer.right)
    }
    return { width: right - left, height: bottom - top }
  }

  const missing = new Set(words)
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const text = texts.currentNode
    if (!(text instanceof Text)) continue
    const found = words.find((words) => text.data.includes(words))
    if (!found || !text.parentElement?.checkVisibility({ visibilityProperty: true, opacityProperty: true }))
      continue
    const { width, height } = visibleBox(text)
    if (width > 8 && height > 8) missing.delete(found)
  }
  return [...missing]
}
