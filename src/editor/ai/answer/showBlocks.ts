import { type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { siblingsOf } from '../../document/siblings.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'
import { changeAnswer } from './olderEdits.ts'

/** Shows blocks in the place of some others, while the note itself stays as it is. */
export function showBlocks(editor: SlateEditor, at: Path, count: number, blocks: TElement[]) {
  const next = siblingsOf(editor, at).toSpliced(at.at(-1) ?? 0, count, ...blocks)
  changeAnswer(editor, () => replaceChildren(editor, PathApi.parent(at), next))
}
