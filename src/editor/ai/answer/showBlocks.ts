import { type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { siblingsOf } from '../../document/siblings.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'
import { changeAnswer } from './olderEdits.ts'

/** Shows blocks in the place of some others, while the note itself stays as it is. */
export function showBlocks(editor: SlateEditor, at: Path, count: number, blocks: TElement[]) {
  const index = at.at(-1) ?? 0
  const replace = (from: number, removed: number, shown: TElement[]) =>
    replaceChildren(editor, PathApi.parent(at), siblingsOf(editor, at).toSpliced(from, removed, ...shown))
  changeAnswer(editor, () => {
    // Changed blocks first, so that they are not drawn anew where there are more than before.
    replace(index, count, blocks.slice(0, count))
    if (blocks.length > count) replace(index + count, 0, blocks.slice(count))
  })
}
