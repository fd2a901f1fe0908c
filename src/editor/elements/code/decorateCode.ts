import { ElementApi, NodeApi, type NodeEntry, type Path, type SlateEditor, type TRange } from 'platejs'
import { NODE_TO_PARENT } from 'slate-dom'
import type { Token } from '../../../markdown/code/highlighter.ts'
import { colourCode, isLongCode, lineColours } from './codeColours.ts'

function stretchesOf(tokens: Token[], line: Path): TRange[] {
  let offset = 0
  return tokens.flatMap(({ text, className }) => {
    const start = offset
    offset += text.length
    if (!className) return []
    const point = (place: number) => ({ path: [...line, 0], offset: place })
    return { anchor: point(start), focus: point(offset), code_syntax: true, className }
  })
}

/**
 * The coloured stretches of code. They belong to the block, since one line can change all below it. Those of long code
 * change only in pauses and belong to its lines: the block's would all be made and compared again at every key.
 */
export function decorateCode(editor: SlateEditor, [node, path]: NodeEntry): TRange[] {
  if (!ElementApi.isElement(node)) return []
  if (node.type === 'code_line') {
    const block = NodeApi.parent(editor, path)
    return ElementApi.isElement(block) && isLongCode(block) ? stretchesOf(lineColours(node), path) : []
  }
  if (node.type !== 'code_block') return []
  // In a group a line remembers the block as it was. New colours would have each searched for in the whole note.
  for (const line of node.children) NODE_TO_PARENT.set(line, node)
  colourCode(editor, node)
  if (isLongCode(node)) return []
  return node.children.flatMap((line, index) => stretchesOf(lineColours(line), [...path, index]))
}
