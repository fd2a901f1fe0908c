import { type Descendant, ElementApi, type Path, type SlateEditor, type TElement } from 'platejs'

function replaceAt(nodes: Descendant[], [index, ...rest]: Path, replacement: Descendant): Descendant[] {
  return nodes.map((node, at) => {
    if (at !== index) return node
    if (rest.length === 0) return replacement
    return ElementApi.isElement(node)
      ? { ...node, children: replaceAt(node.children, rest, replacement) }
      : node
  })
}

/**
 * The document with the tags that are still being typed. Their field keeps the letters to itself until it is left, and a
 * note that is saved meanwhile would lack them.
 */
export function withTypedTags(editor: SlateEditor): Descendant[] {
  let { children }: { children: Descendant[] } = editor
  const surface = editor.api.toDOMNode(editor)
  for (const field of surface?.querySelectorAll<HTMLInputElement>('input[role="combobox"]') ?? []) {
    const element = field.closest('[data-slate-node="element"]')
    const node = element && editor.api.toSlateNode(element)
    const path = node && editor.api.findPath(node)
    if (!path || node?.type !== 'mention_input') continue
    const value = field.value.trim()
    const tag: TElement = { type: 'mention', value, children: [{ text: '' }] }
    children = replaceAt(children, path, value ? tag : { text: '#' })
  }
  return children
}
