import type { Descendant, SlateEditor } from 'platejs'
import { withoutSuggestions } from '../../marks/suggestions/recordSuggestions.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'
import { decideAnswer, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { expectChange } from './olderEdits.ts'
import { type PlaceInText, selectedPlaces, selectInText } from './placeInText.ts'

/** The note without the answer, before or after a step of undo. */
interface State {
  children: Descendant[]
  selection: PlaceInText[]
}

/**
 * Undoes what somebody has written since an answer came, and returns a function that writes it again once the answer is gone.
 * The framework can't adapt a step of undo to a line that is replaced: some of its text would stay, or undo would fail.
 */
export function takeOutWriting(editor: SlateEditor): () => void {
  const states = [stateWithoutAnswer(editor)]
  while (editor.history.undos.length > 0) {
    expectChange(editor, () => editor.tf.undo())
    states.unshift(stateWithoutAnswer(editor))
  }
  editor.history.redos = []
  return () =>
    withoutSuggestions(editor, () => {
      for (const [index, { children, selection }] of states.entries()) {
        if (index > 0) {
          editor.tf.withNewBatch(() =>
            editor.tf.withoutNormalizing(() => replaceChildren(editor, [], children)),
          )
        }
        selectInText(editor, selection)
      }
    })
}

const stateWithoutAnswer = (editor: SlateEditor): State => ({
  children: resolveBlocks(editor.children, decideAnswer('reject')),
  selection: selectedPlaces(editor, 'reject'),
})
