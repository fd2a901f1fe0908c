import { type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { emptyParagraph } from '../../writing/blocks/newBlocks.ts'

export const columnLayouts = [
  ['50%', '50%'],
  ['33%', '33%', '33%'],
  ['70%', '30%'],
  ['30%', '70%'],
  ['25%', '50%', '25%'],
] as const

/** Gives a group columns of some widths. The content of surplus ones moves to the end of the last that stays. */
export function setColumnWidths(editor: SlateEditor, group: Path, widths: readonly string[]) {
  const columnsOf = () => editor.api.node<TElement>(group)?.[0].children ?? []
  const lastKept = [...group, widths.length - 1]
  editor.tf.withoutNormalizing(() => {
    for (let index = columnsOf().length; index < widths.length; index += 1) {
      editor.tf.insertNodes({ type: 'column', children: [emptyParagraph()] }, { at: [...group, index] })
    }
    const surplus = PathApi.next(lastKept)
    while (columnsOf().length > widths.length) {
      const blocks = editor.api.node<TElement>(surplus)?.[0].children ?? []
      for (const _ of blocks) {
        const end = editor.api.node<TElement>(lastKept)?.[0].children.length ?? 0
        editor.tf.moveNodes({ at: [...surplus, 0], to: [...lastKept, end] })
      }
      editor.tf.removeNodes({ at: surplus })
    }
    for (const [index, width] of widths.entries()) editor.tf.setNodes({ width }, { at: [...group, index] })
  })
}
