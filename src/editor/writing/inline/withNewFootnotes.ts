import { type Descendant, ElementApi, type SlateEditor } from 'platejs'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'

/**
 * Deletes the selected text that is about to be replaced: its footnotes would take their numbers from the new ones. In tables and
 * code it stays, since rows and pictures are inserted beside it.
 */
export function deleteReplaced({ api, tf }: SlateEditor) {
  if (api.isExpanded() && !api.above({ match: { type: ['table', 'code_block'] } })) tf.deleteFragment()
}

/** Text that is about to be inserted. Its footnotes get new numbers if the note has others with the same ones. */
export function withNewFootnotes<Node extends Descendant>(editor: SlateEditor, text: Node[]): Node[] {
  const names = footnotesIn(text)
  if (names.length === 0) return text
  parseWholeNote(editor)
  const known = footnotesIn(editor.children)
  if (!names.some((name) => known.includes(name))) return text
  const last = Math.max(0, ...known.map((name) => Number(name) || 0))
  const numbers = new Map(names.map((name, index) => [name, String(last + index + 1)]))
  return text.map((node) => renumber(node, numbers))
}

const footnotesIn = (nodes: Descendant[]): string[] =>
  nodes.flatMap((node) => {
    if (!ElementApi.isElement(node)) return []
    return node.type === 'footnoteDefinition' ? [String(node.identifier)] : footnotesIn(node.children)
  })

function renumber<Node extends Descendant>(node: Node, numbers: Map<string, string>): Node {
  if (!ElementApi.isElement(node)) return node
  const identifier = numbers.get(String(node.identifier))
  const children = node.children.map((child) => renumber(child, numbers))
  return { ...node, ...(identifier && { identifier }), children }
}
