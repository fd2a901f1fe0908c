import type { SlateEditor, TElement } from 'platejs'
import { blockKindOf } from '../../document/blockKinds.ts'
import { type BlockKind, blockTable } from './blockTable.ts'
import { insertBehind } from './insertBehind.ts'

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
  const isReplacing = isEmpty && !isSame
  editor.tf.withoutNormalizing(() => {
    insertBehind(editor, path, blockTable[kind].insert(), isReplacing)
    if (isReplacing) editor.tf.removeNodes({ at: path })
  })
}
