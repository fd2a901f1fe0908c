/** Copies synchronously and returns whether that worked. `navigator.clipboard` is async and needs a secure context. */
export function copyText(text: string): boolean {
  const write = (event: ClipboardEvent) => {
    event.preventDefault()
    event.stopPropagation()
    event.clipboardData?.setData('text/plain', text)
  }
  // Some browsers fire no copy event without a selection.
  const selected = document.createElement('span')
  selected.textContent = '.'
  selected.style.cssText = 'position: fixed; top: 0; clip-path: inset(50%); user-select: text'
  document.body.append(selected)
  const selection = window.getSelection()
  const ranges = Array.from({ length: selection?.rangeCount ?? 0 }, (_, index) =>
    selection?.getRangeAt(index),
  )
  selection?.selectAllChildren(selected)
  document.addEventListener('copy', write, { capture: true })
  try {
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    document.removeEventListener('copy', write, { capture: true })
    selected.remove()
    selection?.removeAllRanges()
    for (const range of ranges) if (range) selection?.addRange(range)
  }
}
