/** The paragraph that a toggle is in. */
const lineOf = (toggle: Element) => toggle.closest('p') ?? toggle

/** As the editor writes it behind the last block that a toggle holds. */
const isToggleEnd = (node: Node) => node instanceof Comment && node.data.trim() === '/toggle'

/** Toggles inside of more others are not folded again. Thousands, one in the other, would be too many to render. */
const maxDepth = 10

/** Folds the blocks that a toggle holds, which are stored behind it. */
export function foldToggles(note: HTMLElement) {
  const create = (name: string) => note.ownerDocument.createElement(name)
  const lines = new Set<Node>(Array.from(note.querySelectorAll('toggle'), lineOf))
  for (const parent of new Set(Array.from(lines, ({ parentElement }) => parentElement))) {
    const open: Node[] = []
    for (const node of Array.from(parent?.childNodes ?? [])) {
      if (lines.has(node)) open.push(node)
      const line = isToggleEnd(node) ? open.pop() : undefined
      if (!line || open.length >= maxDepth) continue
      const [fold, title, content] = [create('details'), create('summary'), create('toggle-content')]
      parent?.insertBefore(fold, line)
      title.append(line)
      while (fold.nextSibling && fold.nextSibling !== node) content.append(fold.nextSibling)
      fold.append(title, content)
    }
  }
}
