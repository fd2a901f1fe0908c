import type { SlateEditor, TElement } from 'platejs'
import { turnIntoHeading } from './turnIntoHeading.ts'

const invisible = /[\u200B\uFEFF]/g

/** The level of the heading that a block has just become by the blank behind its marks. */
function markedLevel({ children: [first, second] }: TElement): number | undefined {
  // Nearly every block of a long note ends here: this runs at every key.
  if (second || typeof first?.text !== 'string' || first.text.length > 20) return undefined
  return /^(#{1,6})[ \u00A0]$/.exec(first.text.replace(invisible, ''))?.[1]?.length
}

/** Makes a heading of a block that holds nothing but "#" marks and a blank, however they came there. */
export function applyHeadingShortcut(editor: SlateEditor): boolean {
  const index = editor.children.findIndex(markedLevel)
  const level = index >= 0 && markedLevel(editor.children[index] ?? { type: '', children: [] })
  if (!level) return false
  editor.tf.withoutNormalizing(() => {
    editor.tf.delete({ at: [index] })
    turnIntoHeading(editor, [index], level)
  })
  return true
}
