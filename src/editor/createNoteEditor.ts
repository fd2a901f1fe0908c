import { NodeApi, NodeIdPlugin, type TNode } from 'platejs'
import { createPlateEditor, type PlateEditor } from 'platejs/react'
import { Scrubber } from 'slate'
import type { EditorDocument } from './document/document.ts'
import { normalizeBlocks } from './document/normalizeBlocks.ts'
import { withTrailingLine } from './document/trailingLine.ts'
import { EditorKit } from './EditorKit.ts'
import { splitNote } from './markdown/parseNote.ts'
import { registerShortcuts } from './surface/keyboard/shortcuts.ts'
import { UnparsedText, unparsedTexts } from './surface/longNotes/UnparsedText.ts'
import { registerRuleSteps } from './writing/rules/ruleSteps.ts'

// The framework looks for neighbours by catching the error of a failed look-up, whose message would otherwise contain the
// whole note as JSON.
Scrubber.setScrubber(() => 'node')

/**
 * Creates an editor with the first screenful of a note and its end. The middle is parsed later. A document with open suggestions
 * takes the place of the Markdown, which can't hold them.
 */
export function createNoteEditor(markdown: string, suggested?: EditorDocument): PlateEditor {
  const { parts, parsePart } = splitNote(suggested ? '' : markdown)
  const ids = new Set<string>()
  const parse = (part: string) => normalizeBlocks(parsePart(part), ids)
  const [first = '', ...middle] = parts
  const last = middle.pop()
  const start = suggested ?? parse(first)
  const blocks = last === undefined ? start : [...start, ...parse(last)]
  const editor = createPlateEditor({
    plugins: EditorKit,
    value: withTrailingLine(blocks),
    // It would run in every block at every key.
    navigationFeedback: false,
    // Otherwise tests would run without the ids of blocks. Undo sets `reuseId`.
    nodeId: { reuseId: false },
  })
  editor.getChunkSize = chunkSize
  // Parsed blocks, and those that undo restores, have ids. Checking each against the whole note takes seconds.
  // A block that undo divides again comes without its children, and would lose its id.
  editor.setOption(NodeIdPlugin, 'filter', ([node]) => !node.children || editor.api.isSaving() !== false)
  registerShortcuts(editor)
  registerRuleSteps(editor)
  unparsedTexts.set(editor, new UnparsedText(editor, { parts: middle, parse, index: start.length }))
  return editor
}

/** How many children of a node form a chunk. The browser lays out and paints only the chunks in view. */
function chunkSize(node: TNode): number | null {
  if (NodeApi.isEditor(node)) return 8
  return node.type === 'code_block' ? 50 : null
}
