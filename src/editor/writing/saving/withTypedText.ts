import { type Descendant, ElementApi, NodeApi, type Path, type SlateEditor, TextApi } from 'platejs'
import { openInputPath, openInputs } from '../combobox/inputElement.ts'
import { typedAddress } from '../rules/plainAddress.ts'

/** The document with what the next key would finish: the text of an open combobox, and an address. */
export function withTypedText(editor: SlateEditor): Descendant[] {
  const { children }: { children: Descendant[] } = editor
  const { element, value = '' } = openInputs.get(editor) ?? {}
  const path = openInputPath(editor)
  if (!path || !element) return withTypedLink(editor)
  const tag = element.type === 'mention_input' && value.trim()
  return replaceAt(children, path, [
    tag ? { type: 'mention', value: tag, children: [{ text: '' }] } : { text: `${element.trigger}${value}` },
  ])
}

function withTypedLink(editor: SlateEditor): Descendant[] {
  const { children }: { children: Descendant[] } = editor
  const { url, at } = typedAddress(editor) ?? {}
  const leaf = at && NodeApi.get(editor, at.anchor.path)
  if (!at || !TextApi.isText(leaf)) return children
  const part = (from: number, to?: number) => ({ ...leaf, text: leaf.text.slice(from, to) })
  return replaceAt(children, at.anchor.path, [
    part(0, at.anchor.offset),
    { type: 'a', url, children: [part(at.anchor.offset, at.focus.offset)] },
    part(at.focus.offset),
  ])
}

function replaceAt(nodes: Descendant[], [index, ...rest]: Path, replacement: Descendant[]): Descendant[] {
  return nodes.flatMap((node, at) => {
    if (at !== index) return node
    if (rest.length === 0) return replacement
    return ElementApi.isElement(node)
      ? { ...node, children: replaceAt(node.children, rest, replacement) }
      : node
  })
}
