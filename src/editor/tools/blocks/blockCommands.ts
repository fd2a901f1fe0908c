import { ElementApi, type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { isBlock } from '../../document/nodeKinds.ts'
import { normalizeBlocks } from '../../document/normalizeBlocks.ts'
import { withoutComments } from '../../marks/comments/withoutComments.ts'
import { selectBlocks, selectedBlocks, withHeldBlocks } from '../../surface/blockSelection.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import type { BlockKind } from '../../writing/blocks/blockTable.ts'
import { indentBlocks } from '../../writing/blocks/heldBlocks.ts'
import { setBlockType } from '../../writing/blocks/setBlockType.ts'
import { withNewFootnotes } from '../../writing/inline/withNewFootnotes.ts'

/** Calls back with the path of each selected block, from the last one to the first, as one step of the undo history. */
function forEachSelected(
  editor: SlateEditor,
  change: (at: Path) => void,
  paths = selectedBlocks(editor).map(([, path]) => path),
) {
  const refs = paths.map((path) => editor.api.pathRef(path))
  editor.tf.withNewBatch(() =>
    editor.tf.withoutNormalizing(() => {
      for (const ref of refs.reverse()) {
        const path = ref.unref()
        if (path) change(path)
      }
    }),
  )
}

/** The paths of the selected blocks, with the nested items and the content of toggles that belong to them. */
export const selectedWithHeld = (editor: SlateEditor): Path[] =>
  withHeldBlocks(
    editor,
    selectedBlocks(editor).map(([, path]) => path),
  )

/** Removes the selected blocks, and puts the caret where they were. */
export function removeSelectedBlocks(editor: PlateEditor) {
  const [, first] = selectedBlocks(editor)[0] ?? []
  if (!first) return
  const textBefore = editor.api.before(first)
  const place = textBefore && editor.api.pointRef(textBefore)
  editor.tf.deselect()
  forEachSelected(editor, (at) => editor.tf.removeNodes({ at }), selectedWithHeld(editor))
  selectBlocks(editor, [])
  const before = PathApi.previous(first)
  if (before && editor.api.node(before)) editor.tf.select(before, { edge: 'end' })
  else if (editor.api.node(first)) editor.tf.select(editor.api.start(first))
  // They were all that a column held, which has gone with them.
  else editor.tf.select(place?.current ?? editor.api.start([]))
  place?.unref()
  focusNow(editor)
}

/** Inserts copies behind the selected blocks, and selects those. */
export function duplicateSelectedBlocks(editor: SlateEditor) {
  const paths = selectedWithHeld(editor)
  const last = paths.at(-1)
  if (!last) return
  const blocks = paths.flatMap((path) => editor.api.node<TElement>(path)?.[0] ?? [])
  const copies = withNewFootnotes(editor, copiesOf(blocks))
  editor.tf.withNewBatch(() => editor.tf.insertNodes(copies, { at: PathApi.next(last) }))
  selectBlocks(
    editor,
    copies.map(({ id }) => String(id)),
  )
}

/** Copies of blocks with ids of their own, and without comments: a thread belongs to one place in one note. */
export const copiesOf = (blocks: TElement[]): TElement[] =>
  normalizeBlocks(blocks.map((block) => withoutComments(withoutIds(block))).filter(isBlock))

const withoutIds = ({ id: _id, ...block }: TElement): TElement => ({
  ...block,
  children: block.children.map((child) => (ElementApi.isElement(child) ? withoutIds(child) : { ...child })),
})

export const turnSelectedBlocks = (editor: SlateEditor, kind: BlockKind) =>
  forEachSelected(editor, (at) => setBlockType(editor, kind, { at }))

export const indentSelectedBlocks = (editor: SlateEditor, levels: 1 | -1) =>
  indentBlocks(
    editor,
    selectedBlocks(editor).map(([, path]) => path),
    levels,
  )

const aligned = /^(?:p|h[1-6]|img|media_embed)$/

export const alignSelectedBlocks = (editor: SlateEditor, align: 'left' | 'center' | 'right') =>
  forEachSelected(editor, (at) => {
    if (aligned.test(String(editor.api.node<TElement>(at)?.[0].type))) editor.tf.setNodes({ align }, { at })
  })
