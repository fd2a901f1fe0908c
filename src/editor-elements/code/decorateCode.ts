import { ElementApi, type NodeEntry, type SlateEditor, type TRange } from 'platejs'
import { codeColours } from './codeColours.ts'

/** The coloured stretches of a code block. They belong to the block, since one line can change all below it. */
export function decorateCode(editor: SlateEditor, [block, path]: NodeEntry): TRange[] {
  if (!ElementApi.isElement(block) || block.type !== 'code_block') return []
  return codeColours(editor, block, () => editor.api.redecorate()).flatMap((tokens, line) => {
    let offset = 0
    return tokens.flatMap(({ text, className }) => {
      const start = offset
      offset += text.length
      if (!className) return []
      const point = (place: number) => ({ path: [...path, line, 0], offset: place })
      return { anchor: point(start), focus: point(offset), code_syntax: true, className }
    })
  })
}
