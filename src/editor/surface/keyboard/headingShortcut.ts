import type { NodeEntry, Path, SlateEditor, TElement } from 'platejs'

/** The blocks at the last check, so that only changed ones are checked at each key. */
const checked = new WeakMap<SlateEditor, TElement[]>()

/** Converts a block that holds nothing but "#" marks and a space into a heading, whether they were typed or pasted. */
export function applyHeadingShortcut(editor: SlateEditor): boolean {
  const before = checked.get(editor) ?? []
  checked.set(editor, editor.children)
  // Marks that undo has brought back stay text.
  if (editor.history.redos.length > 0) return false
  const index = editor.children.findIndex(
    (block, place) => block !== before[place] && markedLevel(block) && canBeHeading(editor, [block, [place]]),
  )
  const level = index >= 0 && markedLevel(editor.children[index] ?? { type: '', children: [] })
  if (!level) return false
  editor.tf.withNewBatch(() => {
    // With the block's path instead of the range of its text, this would remove the block.
    editor.tf.delete({ at: editor.api.range([index]) })
    convertToHeading(editor, [index], level)
  })
  return true
}

const invisible = /[\u200B\uFEFF]/g

/** The heading level of a block that consists of marks and a space only. */
function markedLevel({ children: [first, second] }: TElement): number | undefined {
  if (second || typeof first?.text !== 'string' || first.text.length > 20) return undefined
  return /^(#{1,6})[ \u00A0]$/.exec(first.text.replace(invisible, ''))?.[1]?.length
}

/** Converts the block at a path into a heading, if possible, and puts the caret at its end. */
export function convertToHeading(editor: SlateEditor, at: Path, level: number): boolean {
  const block = editor.api.block({ at })
  if (!block || !canBeHeading(editor, block)) return false
  const [, path] = block
  editor.tf.setNodes({ type: `h${level}` }, { at: path })
  editor.tf.select(path, { edge: 'end' })
  return true
}

const textBlocks = ['p', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6']

/** A heading inside a task or a table cell could not be stored. */
export const canBeHeading = (editor: SlateEditor, [block, at]: NodeEntry<TElement>): boolean =>
  textBlocks.includes(block.type) &&
  block.listStyleType !== 'todo' &&
  !editor.api.above({ at, match: { type: 'table' } })
