import { getFootnoteDefinition } from '@platejs/footnote'
import { type Descendant, NodeApi, type SlateEditor, type TElement } from 'platejs'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'

/** The footnotes that a part of the note refers to, and does not hold. In another note, its numbers would lead to others. */
export function missingFootnotes(editor: SlateEditor, text: Descendant[]): TElement[] {
  const elements = Array.from(NodeApi.elements({ type: 'p', children: text }), ([element]) => element)
  const namesOf = (type: string) =>
    new Set(elements.filter((element) => element.type === type).map(({ identifier }) => String(identifier)))
  const held = namesOf('footnoteDefinition')
  const missing = [...namesOf('footnoteReference')].filter((name) => !held.has(name))
  if (missing.length > 0) parseWholeNote(editor)
  return missing.flatMap((identifier) => getFootnoteDefinition(editor, { identifier })?.[0] ?? [])
}
