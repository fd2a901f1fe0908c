/** What a translation shows in place of each text. */
const translations = new WeakMap<Node, Element>()

const isTranslation = (node: Node | null): node is Element => node?.nodeName === 'FONT'

function remember(records: MutationRecord[]) {
  for (const { removedNodes, addedNodes, previousSibling, nextSibling } of records) {
    const [text] = removedNodes
    if (!(text instanceof Text)) continue
    const translation = [...addedNodes, previousSibling, nextSibling].find(isTranslation)
    if (translation) translations.set(text, translation)
  }
}

const putBack = (text: Node) => translations.get(text)?.replaceWith(text)

/**
 * Lets browsers translate the page. They put elements in place of its texts, while React goes on changing and removing the texts
 * themselves: what it changes would stay as it was, and what it removes would end the whole page with an error.
 */
export function keepTranslatable() {
  new MutationObserver(remember).observe(document, { childList: true, subtree: true })
  const { removeChild, insertBefore } = Node.prototype
  Node.prototype.removeChild = function <Child extends Node>(child: Child): Child {
    putBack(child)
    return child.parentNode === this ? (removeChild.call(this, child) as Child) : child
  }
  Node.prototype.insertBefore = function <Child extends Node>(child: Child, next: Node | null): Child {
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
