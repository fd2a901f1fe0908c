import { PathApi, type SlateEditor, type TElement } from 'platejs'
import { type BlockKind, blockKindOf } from './blockKinds.ts'
import { newBlock } from './newBlocks.ts'

interface InsertOptions {
  /** Leaves an empty block alone that is of this kind already. */
  upsert?: boolean
}

/** Inserts an empty block after the current one, or in its place if that is empty, and puts the caret into it. */
export function insertBlock(editor: SlateEditor, kind: BlockKind, { upsert = false }: InsertOptions = {}) {
  // Lines of code and table cells can't contain blocks.
  const around = editor.api.above<TElement>({ match: { type: ['table', 'code_block'] } })
  const [block, path] = around ?? editor.api.block() ?? []
  if (!block || !path) return
  const isEmpty = block.type !== 'table' && !editor.api.isVoid(block) && editor.api.isEmpty(path)
  const isSame = blockKindOf(block) === kind
  if (upsert && isEmpty && isSame) return
  editor.tf.withoutNormalizing(() => {
    const next = PathApi.next(path)
    editor.tf.insertNodes(newBlock(kind), { at: next })
    editor.tf.select(editor.api.start(next))
    if (isEmpty && !isSame) editor.tf.removeNodes({ at: path })
  })
}
