import { ElementApi, NodeApi, type Path, PathApi, RangeApi, type SlateEditor, type TRange } from 'platejs'
import { isBlock } from '../../document/nodeKinds.ts'

/**
 * The text of all text nodes of the note, one behind the other, by which the words of threads are found again. With something
 * between the blocks, two cells with "2" and "3" are no "23".
 */
export function joinedText(editor: SlateEditor, betweenBlocks = '') {
  let text = ''
  const starts: { path: Path; start: number }[] = []
  for (const [leaf, path] of NodeApi.texts(editor)) {
    const parent = NodeApi.parent(editor, path)
    if (path.at(-1) === 0 && ElementApi.isElement(parent) && isBlock(parent)) text += betweenBlocks
    starts.push({ path, start: text.length })
    text += leaf.text
  }
  const startOf = (path: Path) => starts.find((leaf) => PathApi.equals(leaf.path, path))?.start ?? 0
  return { text, startOf, starts }
}

/** The range of a part of that text. */
export function rangeOf(
  editor: SlateEditor,
  { start, end }: { start: number; end: number },
  { text, starts } = joinedText(editor),
): TRange | undefined {
  // On the border of two texts, the words begin in the later one and end in the earlier one.
  const first = starts.findLastIndex((leaf) => leaf.start <= start)
  const last = starts.findIndex((_, at) => at >= first && end <= (starts[at + 1]?.start ?? text.length))
  const pointAt = (index: number, offset: number) => {
    const leaf = starts[index]
    return leaf && { path: leaf.path, offset: offset - leaf.start }
  }
  const [anchor, focus] = [pointAt(first, start), pointAt(last, end)]
  return anchor && focus && { anchor, focus }
}

/** The same range from its first letter to its last. Divided at an end, a text would leave an empty one, which undo does not expect. */
export function rangeOfLetters(editor: SlateEditor, range: TRange): TRange | undefined {
  const { startOf } = joinedText(editor)
  const [start = 0, end = 0] = RangeApi.edges(range).map(({ path, offset }) => startOf(path) + offset)
  return rangeOf(editor, { start, end })
}
