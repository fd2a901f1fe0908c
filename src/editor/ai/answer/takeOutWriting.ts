import { type Descendant, NodeApi, type Path, type Point, type SlateEditor } from 'platejs'
import { withoutSuggestions } from '../../marks/suggestions/recordSuggestions.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'
import { decideAnswer, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { findBlock } from './findBlock.ts'
import { expectChange } from './olderEdits.ts'

/** The note without the answer, before or after a step of undo. */
interface State {
  children: Descendant[]
  selection: Place[]
}

/** A point by the letters before it, since the answer has divided the texts of its line. */
interface Place {
  block: unknown
  /** The line, inside of the block. */
  line: Path
  letters: number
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
        selectPlaces(editor, selection)
      }
    })
}

const withoutAnswer = (blocks: Descendant[]) => resolveBlocks(blocks, decideAnswer('reject'))

function stateWithoutAnswer(editor: SlateEditor): State {
  const { anchor, focus } = editor.selection ?? {}
  const selection = anchor && focus ? [anchor, focus].flatMap((point) => placeOf(editor, point) ?? []) : []
  return { children: withoutAnswer(editor.children), selection }
}

function placeOf(editor: SlateEditor, point: Point): Place | undefined {
  const [, path] = editor.api.block({ at: point }) ?? []
  const start = path && editor.api.start(path)
  if (!start) return undefined
  const before = withoutAnswer(NodeApi.fragment(editor, { anchor: start, focus: point }))
  const letters = before.reduce((length, node) => length + NodeApi.string(node).length, 0)
  return { block: editor.children[path[0] ?? 0]?.id, line: path.slice(1), letters }
}

function selectPlaces(editor: SlateEditor, places: Place[]) {
  const [anchor, focus] = places.map((place) => pointAt(editor, place))
  if (anchor && focus) editor.tf.select({ anchor, focus })
}

function pointAt(editor: SlateEditor, { block, line, letters }: Place): Point | undefined {
  const [, at] = findBlock(editor, block) ?? []
  const path = at && [...at, ...line]
  if (!path || !editor.api.hasPath(path)) return undefined
  let rest = letters
  for (const [{ text }, inside] of NodeApi.texts(NodeApi.get(editor, path) ?? editor)) {
    if (rest <= text.length) return { path: [...path, ...inside], offset: rest }
    rest -= text.length
  }
  return editor.api.end(path)
}
