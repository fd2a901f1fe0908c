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
import { hasAndroidKeyboard } from '../../surface/androidInput.ts'
import { stretchTokens } from './stretchTokens.ts'

/** Code of more characters is only highlighted when typing pauses: at each key it would block the main thread. */
const longCode = 6000
/** Milliseconds without typing. */
const delay = 300

const lengths = new WeakMap<TElement, number>()
const highlighted = new WeakSet<TElement>()
/** The tokens of each line when its block was last highlighted. */
const tokens = new WeakMap<Descendant, Token[]>()
/** On Android, the tokens that each line shows, by its key: its node is another one after each letter. */
const shown = new WeakMap<object, Token[]>()
const delayed = new WeakMap<SlateEditor, { blocks: Map<unknown, TElement>; timer: number }>()

/**
 * The decorations with the colours of code. They belong to the block, since a line can affect all lines below it. Those of
 * long code, which change only in pauses of typing, belong to the lines: a block's are all compared at every key.
 */
export function decorateCode(editor: SlateEditor, [node, path]: NodeEntry): TRange[] {
  if (!ElementApi.isElement(node)) return []
  if (node.type === 'code_line') {
    const block = NodeApi.parent(editor, path)
    return ElementApi.isElement(block) && isLongCode(block) ? rangesOf(tokensOf(node), path) : []
  }
  if (node.type !== 'code_block') return []
  // Lines in an unchanged chunk still point to the old block. Redecorating would search the whole note for each of them.
  for (const line of node.children) NODE_TO_PARENT.set(line, node)
  ensureHighlighted(editor, node)
  if (isLongCode(node)) return []
  return node.children.flatMap((line, index) => rangesOf(tokensOf(line), [...path, index]))
}

/** The same for code that is not edited: at once, and by line, since the tokens of a block would be compared in each. */
export function decorateStaticCode([node, path]: NodeEntry): TRange[] {
  if (!ElementApi.isElement(node)) return []
  if (node.type === 'code_block' && !highlighted.has(node)) highlightBlock(node)
  return node.type === 'code_line' ? rangesOf(tokensOf(node), path) : []
}

/** Highlights a code block now, or later, when its grammar is loaded or typing pauses, and then redecorates. */
function ensureHighlighted(editor: SlateEditor, block: TElement) {
  if (needsGrammar(languageOf(block))) {
    void loadGrammar().then((isLoaded) => isLoaded && editor.api.redecorate())
  } else if (!highlighted.has(block)) {
    if (isLongCode(block) || isComposing(editor)) highlightLater(editor, block)
    else highlightBlock(block)
  }
  if (hasAndroidKeyboard) keepTokens(editor, block)
}

/** On Android, other elements in the line would end the composition, and its letters would be repeated. */
const isComposing = (editor: SlateEditor) => hasAndroidKeyboard && editor.api.isComposing()

function keepTokens(editor: SlateEditor, block: TElement) {
  for (const line of block.children) {
    const key = editor.api.findKey(line) ?? line
    const before = shown.get(key)
    if (before && !tokens.has(line)) tokens.set(line, stretchTokens(before, NodeApi.string(line)))
    shown.set(key, tokensOf(line))
  }
}

function highlightLater(editor: SlateEditor, block: TElement) {
  const { blocks = new Map(), timer } = delayed.get(editor) ?? {}
  window.clearTimeout(timer)
  const highlightAll = () => {
    if (isComposing(editor)) {
      delayed.set(editor, { blocks, timer: window.setTimeout(highlightAll, delay) })
      return
    }
    for (const waiting of blocks.values()) highlightBlock(waiting)
    delayed.delete(editor)
    editor.api.redecorate()
  }
  delayed.set(editor, { blocks: blocks.set(block.id, block), timer: window.setTimeout(highlightAll, delay) })
}

function highlightBlock(block: TElement) {
  const lines = highlight(block.children.map((line) => NodeApi.string(line)).join('\n'), languageOf(block))
  for (const [index, line] of block.children.entries()) tokens.set(line, lines[index] ?? [])
  highlighted.add(block)
}

const languageOf = ({ lang }: TElement) => (typeof lang === 'string' ? lang : '')

function isLongCode(block: TElement): boolean {
  const length = lengths.get(block) ?? NodeApi.string(block).length
  lengths.set(block, length)
  return length > longCode
}

function rangesOf(tokens: Token[], line: Path): TRange[] {
  let offset = 0
  return tokens.flatMap(({ text, className }) => {
    const start = offset
    offset += text.length
    if (!className) return []
    const point = (offset: number) => ({ path: [...line, 0], offset })
    return { anchor: point(start), focus: point(offset), code_syntax: true, className }
  })
}

const tokensOf = (line: Descendant): Token[] => tokens.get(line) ?? []
