/** The paragraph that a toggle is in. */
const lineOf = (toggle: Element) => toggle.closest('p') ?? toggle

/** As the editor writes it behind the last block that a toggle holds. */
const isToggleEnd = (node: Node) => node instanceof Comment && node.data.trim() === '/toggle'

/** Toggles inside of more others are not indented further. Thousands, one in the other, would be too many to render. */
const maxDepth = 10

/** Moves the blocks that a toggle holds, which are stored behind it, into an element of their own, so that they are indented. */
export function wrapToggleContent(note: HTMLElement) {
  const lines = new Set<Node>(Array.from(note.querySelectorAll('toggle'), lineOf))
  for (const parent of new Set(Array.from(lines, ({ parentElement }) => parentElement))) {
    const open: Node[] = []
    for (const node of Array.from(parent?.childNodes ?? [])) {
      if (lines.has(node)) open.push(node)
      const line = isToggleEnd(node) ? open.pop() : undefined
      if (!line || open.length >= maxDepth) continue
      const content = note.ownerDocument.createElement('toggle-content')
      parent?.insertBefore(content, line.nextSibling)
      while (content.nextSibling && content.nextSibling !== node) content.append(content.nextSibling)
    }
  }
}
