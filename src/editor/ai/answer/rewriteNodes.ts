import {
  type Descendant,
  ElementApi,
  NodeApi,
  nanoid,
  type Path,
  type SlateEditor,
  type TElement,
  type TRange,
} from 'platejs'
import type { EditorBlock } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { isLine, joinTexts, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'
import { findBlock, findUnchanged } from './findBlock.ts'
import { findWords } from './findWords.ts'
import type { WriteAnswer } from './insertAnswer.ts'
import { showBlocks } from './showBlocks.ts'
import { suggestRewrite, suggestWhole } from './suggestRewrite.ts'
import { discardAnswer, rememberNote } from './waitingAnswer.ts'

/** A block that a command works on. */
interface Target {
  /** As it is stored. */
  block: EditorBlock
  /** What the note shows for it now. */
  shown: TElement[]
  /** The part of the answer that this shows. */
  answer?: EditorBlock | undefined
  isFinished?: boolean
}

interface RewriteOptions {
  /** In a correction, headings stay headings. */
  isCorrection?: boolean
  /** Whether somebody has asked in words of their own, which may be to make a heading text. */
  isFreeRequest?: boolean
}

/** Prepares to suggest an answer for some blocks, or for the selected words of a single one. */
export function rewriteNodes(
  editor: SlateEditor,
  nodes: readonly Descendant[],
  selection: TRange | null,
  { isCorrection = false, isFreeRequest = false }: RewriteOptions = {},
): WriteAnswer {
  const [first] = nodes
  const insertWords =
    nodes.length === 1 && first && selection ? wordsAround(editor, first, selection) : undefined
  const written = nodes.filter(isWritten)
  const skipsEmpty = isCorrection && written.length > 0
  const targets = (skipsEmpty ? written : nodes).map((node): Target | undefined => {
    const [shown] = (insertWords ? findBlock(editor, node.id) : findUnchanged(editor, node)) ?? []
    const [block] = shown ? resolveBlocks([shown], () => 'accept') : []
    return shown && block && isBlock(block) ? { block, shown: [shown] } : undefined
  })
  rememberNote(
    editor,
    targets.flatMap((target) => target?.shown ?? []),
  )
  const userId = editor.getOption(SuggestionPlugin, 'currentUserId')
  const whole = { id: nanoid(), createdAt: Date.now(), userId }

  return (text, isGrowing) => {
    const answer = insertWords?.(text, isGrowing) ?? (skipsEmpty ? text.filter(isWritten) : text)
    const isJoined = !isGrowing && answer.length !== targets.length
    if (isJoined && !targets.every((target) => target && placeNow(editor, target))) {
      // Of blocks that the model has joined, one may hold the words of another, and somebody has changed that.
      discardAnswer(editor)
      return
    }
    for (const [index, target] of targets.entries()) {
      const next = answer[index]
      const isLast = index === targets.length - 1
      const isFinished = !isGrowing || index < answer.length - 1
      if (!next && isGrowing) return
      if (!target) continue
      if (next === target.answer && isFinished === target.isFinished && !isLast) continue
      const rewritten = next
        ? suggestRewrite(target.block, isCorrection ? asHeading(target.block, next, isFreeRequest) : next, {
            userId,
            isGrowing: !isFinished,
          })
        : [suggestWhole(target.block, 'remove', whole)]
      const more = isLast
        ? answer.slice(targets.length).map((block) => suggestWhole(block, 'insert', whole))
        : []
      if (!replaceShown(editor, target, [...rewritten, ...more])) continue
      target.answer = next
      target.isFinished = isFinished
    }
  }
}

/** Whether a block is more than an empty line. Models leave those out, and what follows would take their place. */
const isWritten = (block: Descendant): boolean =>
  block.type !== 'p' ||
  block.listStyleType !== undefined ||
  NodeApi.string(block).trim() !== '' ||
  childrenOf(block).some((child) => ElementApi.isElement(child))

/** Models leave out the "##" of a heading whose words they correct. If they changed no word, that was the request. */
function asHeading(block: EditorBlock, answer: EditorBlock, isFreeRequest: boolean): EditorBlock {
  const isMeant = isFreeRequest && NodeApi.string(block).trim() === NodeApi.string(answer).trim()
  const isLeftOut = !isMeant && /^h[1-6]$/.test(block.type) && answer.type === 'p' && !answer.listStyleType
  const heading = { ...block, children: answer.children }
  return isLeftOut && isBlock(heading) ? heading : answer
}

/** Where a block is now, unless somebody has written in it since it was shown. */
function placeNow(editor: SlateEditor, { block, shown }: Target): Path | undefined {
  const [, at] = findBlock(editor, block.id) ?? []
  const now = at && blocksFrom(editor, at, shown.length)
  // Lists are numbered anew after each change, which leaves their children.
  return shown.every(({ children }, index) => children === now?.[index]?.children) ? at : undefined
}

const blocksFrom = (editor: SlateEditor, at: Path, count: number): TElement[] =>
  siblingsOf(editor, at).slice(at.at(-1), (at.at(-1) ?? 0) + count)

/** Returns whether it did: what somebody has written there since is not overwritten. */
function replaceShown(editor: SlateEditor, target: Target, blocks: TElement[]): boolean {
  const at = placeNow(editor, target)
  if (!at) return false
  showBlocks(editor, at, target.shown.length, blocks)
  target.shown = blocksFrom(editor, at, blocks.length)
  return true
}

/** If only some words of a line or of code are selected, returns a function that puts an answer in their place. */
function wordsAround(editor: SlateEditor, selected: Descendant, selection: TRange) {
  const [line, path] = findBlock(editor, selected.id) ?? []
  const words = NodeApi.string(selected)
  const isCode = line?.type === 'code_block'
  if (!line || !path || !(isLine(line) || isCode) || words === NodeApi.string(line)) return undefined
  const found = findWords(editor, selected, selection)
  // Somebody has changed them meanwhile.
  if (!found) return () => (isBlock(line) ? [line] : [])
  const [start, end] = editor.api.edges(found) ?? []
  const [lineStart, lineEnd] = [editor.api.start(path), editor.api.end(path)]
  if (!start || !end || !lineStart || !lineEnd) return undefined
  const textBefore = textBetween(editor, path, { anchor: lineStart, focus: start })
  const textAfter = textBetween(editor, path, { anchor: end, focus: lineEnd })
  if (isCode) return (answer: EditorBlock[]) => codeAround(line, textBefore, answer, textAfter)
  // Markdown has no blanks at the ends of a text.
  const [, blankBefore = '', blankAfter = ''] = /^(\s*).*?(\s*)$/s.exec(words) ?? []
  const before = [...textBefore, { text: blankBefore }]
  const after = [{ text: blankAfter }, ...textAfter]
  return (answer: EditorBlock[], isGrowing: boolean): EditorBlock[] => {
    const inserted = answer.flatMap((block, index) => [
      ...(index > 0 ? [{ text: '\n' }] : []),
      ...(isLine(block) ? block.children : [{ text: NodeApi.string(block) }]),
    ])
    // What is behind the words is not reached yet.
    const children = joinTexts([...before, ...inserted, ...(isGrowing ? [] : after)])
    const block = { ...line, id: nanoid(), children }
    return isBlock(block) ? [block] : []
  }
}

/** Code with an answer between two parts of it. One that is no code would lose its signs as Markdown, and changes nothing. */
function codeAround(block: TElement, before: Descendant[], answer: EditorBlock[], after: Descendant[]) {
  const [code] = answer
  const isCode = answer.length === 1 && code?.type === 'code_block'
  const parts = [before, childrenOf(code), after].map((lines) =>
    lines.map((line) => NodeApi.string(line)).join('\n'),
  )
  const children = parts
    .join('')
    .split('\n')
    .map((text) => ({ type: 'code_line', children: [{ text }] }))
  return [isCode ? { ...block, id: nanoid(), children } : block].filter(isBlock)
}

/** A part of a line, as it is stored. */
function textBetween(editor: SlateEditor, line: Path, range: TRange): Descendant[] {
  const children = line.reduce<Descendant[]>(([node]) => childrenOf(node), NodeApi.fragment(editor, range))
  const [block] = resolveBlocks([{ type: 'p', children }], () => 'accept')
  return childrenOf(block)
}

const childrenOf = (node?: Descendant): Descendant[] => (ElementApi.isElement(node) ? node.children : [])
