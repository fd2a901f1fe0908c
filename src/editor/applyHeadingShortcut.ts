import type { SlateEditor, TElement } from 'platejs'
import { mayBeHeading, turnIntoHeading } from './turnIntoHeading.ts'

const invisible = /[\u200B\uFEFF]/g

/** The level of the heading that a block has just become by the blank behind its marks. */
function markedLevel({ children: [first, second] }: TElement): number | undefined {
  if (second || typeof first?.text !== 'string' || first.text.length > 20) return undefined
  return /^(#{1,6})[ \u00A0]$/.exec(first.text.replace(invisible, ''))?.[1]?.length
}

/** The blocks as they were the last time. Looking at each one again at every key would take long in a long note. */
const checked = new WeakMap<SlateEditor, TElement[]>()

/** Makes a heading of a block that holds nothing but "#" marks and a blank, however they came there. */
export function applyHeadingShortcut(editor: SlateEditor): boolean {
  const before = checked.get(editor) ?? []
  checked.set(editor, editor.children)
  const index = editor.children.findIndex(
    (block, place) => block !== before[place] && markedLevel(block) && mayBeHeading(editor, [block, [place]]),
  )
  const level = index >= 0 && markedLevel(editor.children[index] ?? { type: '', children: [] })
  if (!level) return false
  editor.tf.withoutNormalizing(() => {
    // Given the block's path in place of its text, this would remove the block.
    editor.tf.delete({ at: editor.api.range([index]) })
    turnIntoHeading(editor, [index], level)
  })
  return true
}
