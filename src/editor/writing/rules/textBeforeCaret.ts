import { ElementApi, type Path, PathApi, type Point, type SlateEditor, TextApi } from 'platejs'

/** Stands for a hashtag, a formula or another void element. */
export const objectCharacter = '\uFFFC'

/**
 * Returns the text from the start of the block to the caret. The framework's own text skips void elements, so that an
 * input rule would delete them along with its marker.
 */
export const textBeforeCaret = (editor: SlateEditor): string =>
  piecesBeforeCaret(editor)
    .map(({ text }) => text)
    .join('')

/** Returns the position of a character of that text in the document. */
export function pointBeforeCaret(editor: SlateEditor, index: number): Point | undefined {
  let start = 0
  for (const { text, path } of piecesBeforeCaret(editor)) {
    if (index < start + text.length) return { path, offset: index - start }
    start += text.length
  }
  return undefined
}

function piecesBeforeCaret(editor: SlateEditor): { text: string; path: Path }[] {
  const at = editor.selection && editor.api.range('start', editor.selection)
  if (!at) return []
  const nodes = editor.api.nodes({
    at,
    mode: 'highest',
    match: (node) => TextApi.isText(node) || (ElementApi.isElement(node) && editor.api.isVoid(node)),
  })
  return Array.from(nodes, ([node, path]) => {
    if (!TextApi.isText(node)) return { text: objectCharacter, path }
    const isLast = PathApi.equals(path, at.focus.path)
    return { text: isLast ? node.text.slice(0, at.focus.offset) : node.text, path }
  })
}
