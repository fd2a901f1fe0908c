import { type Descendant, NodeApi, type SlateEditor, type TElement } from 'platejs'
import { highlight, loadGrammar, needsGrammar, type Token } from '../../../markdown/code/highlighter.ts'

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

export function isLongCode(block: TElement): boolean {
  const length = lengths.get(block) ?? NodeApi.string(block).length
  lengths.set(block, length)
  return length > longCode
}

/** Finds the colours of a code block: at once, or later and has the editor draw them then. */
export function colourCode(editor: SlateEditor, block: TElement) {
  if (needsGrammar(languageOf(block))) {
    void loadGrammar().then((isLoaded) => isLoaded && editor.api.redecorate())
  } else if (!coloured.has(block)) {
    if (isLongCode(block)) colourLater(editor, block)
    else colour(block)
  }
}

/** The tokens of a line of code, as far as they are known. */
export const lineColours = (line: Descendant): Token[] => tokens.get(line) ?? []
