import { type Descendant, ElementApi, type SlateEditor } from 'platejs'
import { parseList } from '../../../platform/deviceStorage.ts'
import type { EditorBlock, EditorDocument } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { addedLine, withoutTrailingLine } from '../../document/trailingLine.ts'
import { withoutComments } from '../../marks/comments/withoutComments.ts'
import { decideAnswer, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { hasSuggestions } from '../../marks/suggestions/suggestionData.ts'
import { unparsedTexts } from '../../surface/longNotes/UnparsedText.ts'
import { withTypedText } from './withTypedText.ts'

/** The document as JSON, if it has suggestions that nobody has accepted or rejected yet: in Markdown, they are accepted. */
export function suggestedDocument(editor: SlateEditor): string | undefined {
  if (!editor.children.some(hasSuggestions)) return undefined
  unparsedTexts.get(editor)?.parseAll()
  // An answer of the AI that waits for its review is no part of a draft.
  const blocks = withoutUploads(resolveBlocks(withTypedText(editor), decideAnswer('reject'))).map((block) =>
    withoutComments(block),
  )
  return blocks.some(hasSuggestions) ? JSON.stringify(withoutTrailingLine(blocks.filter(isBlock))) : undefined
}

/** An upload ends with its page, and its empty place would stand in the draft for good. */
function withoutUploads(nodes: Descendant[]): Descendant[] {
  const kept = nodes.filter(({ type }) => type !== 'placeholder')
  if (kept.length === 0) return [addedLine()]
  return kept.map((node) =>
    ElementApi.isElement(node) ? { ...node, children: withoutUploads(node.children) } : node,
  )
}

/** Reads what `suggestedDocument` has written. Undefined if there is nothing, or if it is damaged. */
export function parseSuggested(json: string | undefined): EditorDocument | undefined {
  const blocks = parseList<EditorBlock>(json ?? null)
  return blocks.length > 0 ? blocks : undefined
}
