import { type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { siblingsOf } from '../../document/siblings.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'
import { changeAnswer } from './olderEdits.ts'

/** Shows blocks in the place of some others, while the note itself stays as it is. */
export function showBlocks(editor: SlateEditor, at: Path, count: number, blocks: TElement[]) {
  const siblings = siblingsOf(editor, at)
  const next = (shown: TElement[]) => siblings.toSpliced(at.at(-1) ?? 0, count, ...shown)
  changeAnswer(editor, () => {
    // Changed blocks first, so that they are not drawn anew where there are more than before.
    if (blocks.length > count) replaceChildren(editor, PathApi.parent(at), next(blocks.slice(0, count)))
    replaceChildren(editor, PathApi.parent(at), next(blocks))
  })
}
