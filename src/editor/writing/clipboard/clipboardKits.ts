import { DocxPlugin } from '@platejs/docx'
import { getTableGridAbove } from '@platejs/table'
import { type Descendant, ElementApi, type SlateEditor } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { htmlForPrograms } from '../../../markdown/htmlForPrograms.ts'
import { boxTypes } from '../../document/blockKinds.ts'
import type { EditorDocument } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { plainText } from '../../document/plainText.ts'
import { marks } from '../../markdown/marks.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { asStored, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { selectedCells } from '../blocks/selectedCells.ts'
import { missingFootnotes } from '../inline/missingFootnotes.ts'
import { withoutDiscussions } from '../saving/withoutDiscussions.ts'
import { inlineStyles } from './inlineStyles.ts'

const fragmentFormat = 'application/x-slate-fragment'

/** Copies standard HTML and plain text for other programs, beside the editor's own format. */
export const CopyKit = [
  createPlatePlugin({ key: 'copy' }).overrideEditor(({ editor, tf: { setFragmentData } }) => ({
    transforms: {
      setFragmentData: (data, originEvent) => {
        setFragmentData(data, originEvent)
        const selected = selectedText(editor)
        const fragment = withoutDiscussions(selected).filter(isBlock)
        if (fragment.length === 0 || !data.getData(fragmentFormat)) return
        // Cut words take their comments along. Copied ones would show them twice.
        writeFragment(editor, data, originEvent === 'copy' ? fragment : resolveBlocks(selected, asStored))
        writeForPrograms(data, fragment)
      },
    },
  })),
  createPlatePlugin({ key: 'typingMarks' }).overrideEditor(({ editor, tf: { insertData, insertBreak } }) => ({
    transforms: {
      insertData: (data) => keepTypingMarks(editor, () => insertData(data)),
      insertBreak: () => {
        const { marks } = editor
        insertBreak()
        if (marks) editor.marks = marks
      },
    },
  })),
]

/** What is typed behind pasted words looks like the text before them. */
export function keepTypingMarks(editor: SlateEditor, insert: () => void) {
  const before = Object.entries(editor.api.marks() ?? {})
  insert()
  // Without those of comments and suggestions, which are about the words before.
  editor.marks = Object.fromEntries(before.filter(([mark]) => marks.some((stored) => stored === mark)))
}

/**
 * The selected text, without the callout, column or cell around it if only a part of that is selected. A selection up to the
 * start of a heading or list item ends with an empty paragraph instead of an empty one of these.
 */
function selectedText(editor: SlateEditor): Descendant[] {
  const { selection } = editor
  const fragment = editor.api.fragment(selection ?? undefined) ?? []
  const [start, end] = (selection && editor.api.edges(selection)) ?? []
  if (!start || !end) return fragment
  // People see whole cells selected, but the text between the two ends lacks the rest of theirs, and has cells beside them.
  if (editor.api.above({ match: { type: 'table' } }) && selectedCells(editor).length > 1) {
    return getTableGridAbove(editor).map(([table]) => table)
  }
  const [, box = []] = editor.api.above({ match: { type: boxTypes } }) ?? []
  const parent = editor.api.isStart(start, box) && editor.api.isEnd(end, box) ? [] : box
  const blocks = parent.reduce<Descendant[]>(
    ([node]) => (ElementApi.isElement(node) ? node.children : []),
    fragment,
  )
  const isLastSelected =
    blocks.length < 2 ||
    editor.api.void({ at: end }) ||
    !editor.api.isStart(end, end.path.slice(0, parent.length + 1))
  return isLastSelected ? blocks : [...blocks.slice(0, -1), { type: 'p', children: [{ text: '' }] }]
}

/** Copies whole blocks, in the editor's own format and for other programs. */
export function writeClipboard(editor: SlateEditor, data: DataTransfer, blocks: EditorDocument) {
  const own = resolveBlocks(blocks, asStored)
  writeFragment(editor, data, own)
  writeForPrograms(data, withoutDiscussions(own).filter(isBlock))
}

function writeFragment(editor: SlateEditor, data: DataTransfer, text: Descendant[]) {
  const footnotes = withoutDiscussions(missingFootnotes(editor, text))
  data.setData(fragmentFormat, btoa(encodeURIComponent(JSON.stringify([...text, ...footnotes]))))
}

function writeForPrograms(data: DataTransfer, blocks: EditorDocument) {
  data.setData('text/html', htmlForPrograms(serializeMarkdown(blocks)))
  data.setData('text/plain', plainText(blocks))
}

/** Pastes from word processors. */
export const DocxKit = [
  DocxPlugin,
  createPlatePlugin({
    key: 'inlineStyles',
    inject: { plugins: { html: { parser: { transformData: ({ data }) => inlineStyles(data) } } } },
  }),
]
