/**
 * Copies synchronously and returns whether that worked. `navigator.clipboard` is async and needs a secure context. `forms` are
 * the same text for programs that read other formats, by their type.
 */
export function copyText(text: string, forms: Record<string, string> = {}): boolean {
  const write = (event: ClipboardEvent) => {
    event.preventDefault()
    event.stopPropagation()
    for (const [type, data] of Object.entries({ ...forms, 'text/plain': text }))
      event.clipboardData?.setData(type, data)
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
