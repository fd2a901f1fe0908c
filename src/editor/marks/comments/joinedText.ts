import { NodeApi, type Path, PathApi, type SlateEditor, type TRange } from 'platejs'

/** The text of all text nodes of the note, one behind the other, by which the words of threads are found again. */
export function joinedText(editor: SlateEditor) {
  let text = ''
  const starts: { path: Path; start: number }[] = []
  for (const [leaf, path] of NodeApi.texts(editor)) {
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
): TRange | undefined {
  const { text, starts } = joinedText(editor)
  const pointAt = (offset: number, from = 0) => {
    const index = starts.findIndex(
      (leaf, at) => at >= from && offset <= (starts[at + 1]?.start ?? text.length) && offset >= leaf.start,
    )
    const leaf = starts[index]
    return leaf && { index, point: { path: leaf.path, offset: offset - leaf.start } }
  }
  const anchor = pointAt(start)
  const focus = pointAt(end, anchor?.index)
  return anchor && focus && { anchor: anchor.point, focus: focus.point }
}
