import { type Descendant, ElementApi, NodeApi, type Path, type SlateEditor } from 'platejs'
import { openInputs } from '../combobox/inputElement.ts'
import { withoutTrailingLine } from '../document/trailingLine.ts'
import { unparsedTexts } from '../longNotes/UnparsedText.ts'
import { isBlock } from '../markdown/nodeKinds.ts'
import { serializeMarkdownSafely } from '../markdown/safeConversion.ts'
import { serializeMarkdown } from '../markdown/serialize/serializeMarkdown.ts'
import { trimLines } from './trimLines.ts'

/** The whole note as Markdown, or `fallback` if it cannot be serialized. */
export function editorMarkdown(editor: SlateEditor, fallback: string): string {
  unparsedTexts.get(editor)?.parseAll()
  const write = () =>
    serializeMarkdown(withoutTrailingLine(withInputText(editor).map(trimLines).filter(isBlock)))
  return serializeMarkdownSafely(write, fallback)
}

/** The document with the text of an open combobox, which is not in the document before the combobox closes. */
function withInputText(editor: SlateEditor): Descendant[] {
  const { children }: { children: Descendant[] } = editor
  const { element, value = '' } = openInputs.get(editor) ?? {}
  const path = element && editor.api.findPath(element)
  if (!path || NodeApi.get(editor, path)?.type !== element.type) return children
  const tag = element.type === 'mention_input' && value.trim()
  return replaceAt(
    children,
    path,
    tag ? { type: 'mention', value: tag, children: [{ text: '' }] } : { text: `${element.trigger}${value}` },
  )
}

function replaceAt(nodes: Descendant[], [index, ...rest]: Path, replacement: Descendant): Descendant[] {
  return nodes.map((node, at) => {
    if (at !== index) return node
    if (rest.length === 0) return replacement
    return ElementApi.isElement(node)
      ? { ...node, children: replaceAt(node.children, rest, replacement) }
      : node
  })
}
