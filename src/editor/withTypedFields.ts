import { type Descendant, ElementApi, NodeApi, type Path, type SlateEditor } from 'platejs'
import { openFields } from './combobox/openFields.ts'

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
 * The document with what is still being typed into a field of its text. The field keeps the letters to itself until it
 * is left, and a note that is saved meanwhile would lack them.
 */
export function withTypedFields(editor: SlateEditor): Descendant[] {
  const { children }: { children: Descendant[] } = editor
  const { element, value = '' } = openFields.get(editor) ?? {}
  const path = element && editor.api.findPath(element)
  if (!path || NodeApi.get(editor, path)?.type !== element.type) return children
  const tag = element.type === 'mention_input' && value.trim()
  return replaceAt(
    children,
    path,
    tag ? { type: 'mention', value: tag, children: [{ text: '' }] } : { text: `${element.trigger}${value}` },
  )
}
