import { NodeApi, type Path, type Point, type SlateEditor } from 'platejs'
import { decideAnswer, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { findBlock } from './findBlock.ts'

/** A point by the letters before it, since the answer has divided the texts of its line. */
export interface PlaceInText {
  block: unknown
  /** The line, inside of the block. */
  line: Path
  letters: number
}

/** The ends of the selection, in the text that a decision on the answer would leave. */
export function selectedPlaces(editor: SlateEditor, decision: 'accept' | 'reject'): PlaceInText[] {
  const { anchor, focus } = editor.selection ?? {}
  return anchor && focus ? [anchor, focus].flatMap((point) => placeOf(editor, point, decision) ?? []) : []
}

function placeOf(editor: SlateEditor, point: Point, decision: 'accept' | 'reject'): PlaceInText | undefined {
  const [, path] = editor.api.block({ at: point }) ?? []
  const start = path && editor.api.start(path)
  if (!start) return undefined
  const before = resolveBlocks(
    NodeApi.fragment(editor, { anchor: start, focus: point }),
    decideAnswer(decision),
  )
  const letters = before.reduce((length, node) => length + NodeApi.string(node).length, 0)
  return { block: editor.children[path[0] ?? 0]?.id, line: path.slice(1), letters }
}

export function selectInText(editor: SlateEditor, places: readonly PlaceInText[]) {
  const [anchor, focus] = places.map((place) => pointAt(editor, place))
  if (anchor && focus) editor.tf.select({ anchor, focus })
}

function pointAt(editor: SlateEditor, { block, line, letters }: PlaceInText): Point | undefined {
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
