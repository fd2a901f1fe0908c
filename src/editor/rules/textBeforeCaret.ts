import { ElementApi, PathApi, type SlateEditor, TextApi } from 'platejs'

/** Stands for a hashtag, a formula or another void element. */
export const objectCharacter = '\uFFFC'

/**
 * Returns the text from the start of the block to the caret. The framework's own text skips void elements, so that an
 * input rule would delete them along with its marker.
 */
export function textBeforeCaret(editor: SlateEditor): string {
  const at = editor.selection && editor.api.range('start', editor.selection)
  if (!at) return ''
  const nodes = editor.api.nodes({
    at,
    mode: 'highest',
    match: (node) => TextApi.isText(node) || (ElementApi.isElement(node) && editor.api.isVoid(node)),
  })
  return Array.from(nodes, ([node, path]) => {
    if (!TextApi.isText(node)) return objectCharacter
    return PathApi.equals(path, at.focus.path) ? node.text.slice(0, at.focus.offset) : node.text
  }).join('')
}
