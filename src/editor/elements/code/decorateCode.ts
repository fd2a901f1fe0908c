import {
  type Descendant,
  ElementApi,
  NodeApi,
  type NodeEntry,
  type Path,
  type SlateEditor,
  type TElement,
  type TRange,
} from 'platejs'
import { NODE_TO_PARENT } from 'slate-dom'
import { highlight, loadGrammar, needsGrammar, type Token } from '../../../markdown/code/highlighter.ts'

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

/** Longer code waits for a pause in typing: at each key its colours would take longer than the key itself. */
const longCode = 6000
const pause = 300

const lengths = new WeakMap<TElement, number>()
const coloured = new WeakSet<TElement>()
/** What a line looked like when its block was last coloured. */
const tokens = new WeakMap<Descendant, Token[]>()
const delayed = new WeakMap<SlateEditor, { blocks: Map<unknown, TElement>; timer: number }>()

const languageOf = ({ lang }: TElement) => (typeof lang === 'string' ? lang : '')

function colour(block: TElement) {
  const lines = highlight(block.children.map((line) => NodeApi.string(line)).join('\n'), languageOf(block))
  for (const [index, line] of block.children.entries()) tokens.set(line, lines[index] ?? [])
  coloured.add(block)
}

function colourLater(editor: SlateEditor, block: TElement) {
  const { blocks = new Map(), timer } = delayed.get(editor) ?? {}
  window.clearTimeout(timer)
  const colourAll = () => {
    for (const waiting of blocks.values()) colour(waiting)
    delayed.delete(editor)
    editor.api.redecorate()
  }
  delayed.set(editor, { blocks: blocks.set(block.id, block), timer: window.setTimeout(colourAll, pause) })
}

function isLongCode(block: TElement): boolean {
  const length = lengths.get(block) ?? NodeApi.string(block).length
  lengths.set(block, length)
  return length > longCode
}

/** Finds the colours of a code block: at once, or later and has the editor draw them then. */
function colourCode(editor: SlateEditor, block: TElement) {
  if (needsGrammar(languageOf(block))) {
    void loadGrammar().then((isLoaded) => isLoaded && editor.api.redecorate())
  } else if (!coloured.has(block)) {
    if (isLongCode(block)) colourLater(editor, block)
    else colour(block)
  }
}

/** The tokens of a line of code, as far as they are known. */
const lineColours = (line: Descendant): Token[] => tokens.get(line) ?? []
