/** What a translation shows in place of each text. */
const translations = new WeakMap<Node, Element>()
const originals = new WeakMap<Node, Text>()

const isTranslation = (node: Node | null | undefined): node is Element => node?.nodeName === 'FONT'

function remember(records: MutationRecord[]) {
  for (const record of records) {
    const removed = record.removedNodes[0]
    // Nearly all records are about whole elements, such as the cards of a list that scrolls.
    if (!(removed instanceof Text || isTranslation(removed))) continue
    const successors = [...record.addedNodes, record.previousSibling, record.nextSibling]
    if (removed instanceof Text && !removed.isConnected) {
      const translation = successors.find((node) => isTranslation(node) && !originals.has(node))
      if (!isTranslation(translation)) continue
      translations.set(removed, translation)
      originals.set(translation, removed)
    } else if (isTranslation(removed)) {
      // Where a translation ends, browsers leave a copy of the text, which React doesn't know.
      const original = originals.get(removed)
      if (!original || original.isConnected) continue
      const copy = successors.find((node) => node instanceof Text && node.data === original.data)
      copy?.parentNode?.replaceChild(original, copy)
    }
  }
}

const putBack = (text: Node) => translations.get(text)?.replaceWith(text)

/**
 * Lets browsers translate the page. They put elements in place of its texts, while React goes on changing, moving and removing the
 * texts themselves: what it changes would stay as it was, and what it removes would end the whole page with an error.
 */
export function keepTranslatable() {
  new MutationObserver(remember).observe(document, { childList: true, subtree: true })
  const { appendChild, removeChild, insertBefore } = Node.prototype
  Node.prototype.appendChild = function <Child extends Node>(child: Child): Child {
    putBack(child)
    return appendChild.call(this, child) as Child
  }
  Node.prototype.removeChild = function <Child extends Node>(child: Child): Child {
    putBack(child)
    return child.parentNode === this ? (removeChild.call(this, child) as Child) : child
  }
  Node.prototype.insertBefore = function <Child extends Node>(child: Child, next: Node | null): Child {
    putBack(child)
    if (next) putBack(next)
    return insertBefore.call(this, child, next?.parentNode === this ? next : null) as Child
  }
  const value = Object.getOwnPropertyDescriptor(Node.prototype, 'nodeValue')
  Object.defineProperty(Text.prototype, 'nodeValue', {
    ...value,
    set(text: string) {
      putBack(this)
      value?.set?.call(this, text)
    },
  })
}
