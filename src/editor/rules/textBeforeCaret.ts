import { ElementApi, PathApi, type SlateEditor, TextApi } from 'platejs'

/** Stands for a tag, a formula or whatever else takes a place in a line and has no text. */
export const objectCharacter = '\uFFFC'

/**
 * The line from the start of its block to the caret, across the edges of marks and links. In the editor's own text of
 * it tags and formulas are missing, and a rule that trusted it would delete them along with its marker.
 */
export function textBeforeCaret(editor: SlateEditor): string {
  const at = editor.selection && editor.api.range('start', editor.selection)
  if (!at) return ''
  const pieces = editor.api.nodes({
    at,
    mode: 'highest',
    match: (node) => TextApi.isText(node) || (ElementApi.isElement(node) && editor.api.isVoid(node)),
  })
  return Array.from(pieces, ([node, path]) => {
    if (!TextApi.isText(node)) return objectCharacter
    return PathApi.equals(path, at.focus.path) ? node.text.slice(0, at.focus.offset) : node.text
  }).join('')
}
