import {
  defineInputRule,
  type InsertBreakInputRuleContext,
  type InsertTextInputRuleContext,
  NodeApi,
  type NodeEntry,
  PathApi,
  type SlateEditor,
  type TElement,
} from 'platejs'
import { codeLanguageNamed } from '../../../markdown/code/codeBlockLanguages.ts'
import type { CodeBlock, ListProperties } from '../../document/document.ts'
import { indentAt } from '../../document/enclosingToggles.ts'
import { isOutsideCodeBlock } from '../../document/isOutsideCodeBlock.ts'
import { itemNumber } from '../../document/itemNumber.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { addedLine } from '../../document/trailingLine.ts'
import { canBeHeading } from '../../surface/keyboard/headingShortcut.ts'
import { setBlockType } from '../blocks/setBlockType.ts'
import { objectCharacter, textBeforeCaret } from './textBeforeCaret.ts'

export const headingRule = (level: number) =>
  markerRule({
    trigger: ' ',
    marker: new RegExp(`^#{${level}}$`),
    accepts: canBeHeading,
    apply: (editor, [, at]) => editor.tf.setNodes({ type: `h${level}` }, { at }),
  })

export const quoteRule = markerRule({
  trigger: ' ',
  marker: /^>$/,
  apply: (editor, [, at]) => editor.tf.wrapNodes({ type: 'blockquote', children: [] }, { at }),
})

export const codeRule = markerRule({
  trigger: '`',
  marker: /^``$/,
  apply: (editor, [, at]) => {
    setBlockType(editor, 'code_block', { at })
    openedByMarks.add(editor.api.node(at)?.[0].id)
  },
})

/** The ids of code blocks. In others, the first line is code. */
const openedByMarks = new Set<unknown>()

/** As in Markdown, the first line break ends the line of the marks, which may name a language. */
export const languageRule = defineInputRule({
  target: 'insertBreak',
  resolve: ({ editor, isCollapsed }: InsertBreakInputRuleContext) => {
    const [code, at] = editor.api.above<CodeBlock>({ match: { type: 'code_block' } }) ?? []
    if (!code || !at || !openedByMarks.has(code.id)) return undefined
    if (code.lang || code.children.length > 1 || !isCollapsed) return undefined
    const name = NodeApi.string(code)
    const lang = codeLanguageNamed(name)
    return lang || !name ? { id: code.id, lang, at } : undefined
  },
  apply: ({ editor }, { id, lang, at }) => {
    openedByMarks.delete(id)
    if (!lang) return
    editor.tf.withNewBatch(() => {
      editor.tf.delete({ at: editor.api.range(at) })
      editor.tf.setNodes({ lang }, { at })
    })
  },
})

export const horizontalRuleRules = [
  markerRule({ trigger: '-', marker: /^(?:--|—)$/, apply: insertHorizontalRule }),
  markerRule({ trigger: ' ', marker: /^___$/, apply: insertHorizontalRule }),
]

/** A formula that is a line of its own. Behind other words, it belongs to their line. */
export const equationLineRule = markerRule({
  trigger: '$',
  marker: /^\$\$[^$]*[^$\s][^$]*\$$/,
  accepts: (_, [{ type }]) => type === 'p',
  apply: (editor, block, text) =>
    insertBeforeText(editor, block, { type: 'equation', texExpression: text.slice(2, -1).trim() }),
})

/** A number that neither begins a list nor goes on with one is part of the text, such as the day of a date. */
const numberRule = markerRule({
  trigger: ' ',
  marker: /^[1-9]\d*[.)]$/,
  accepts: (editor, block, marker) => block[0].type === 'p' && isNextNumber(editor, block, numberOf(marker)),
  apply: (editor, block, marker) => {
    const [, at] = block
    const number = numberOf(marker)
    makeItem(editor, block, { listStyleType: 'decimal', listRestartPolite: number })
    const [item] = editor.api.node(at) ?? []
    if (item && itemNumber(item) !== number) editor.tf.setNodes({ listRestart: number }, { at })
  },
})

const numberOf = (marker: string) => Number.parseInt(marker, 10)

/** In an item that Enter or a button has made, any number counts. */
function isNextNumber(editor: SlateEditor, [block, at]: NodeEntry<TElement>, number: number): boolean {
  const { listStyleType, listRestart, listRestartPolite } = block
  if (listStyleType === 'decimal') return listRestart === undefined && listRestartPolite === undefined
  const [above] =
    editor.api.previous({ at, match: { listStyleType: 'decimal', indent: itemDepth(block) } }) ?? []
  return number === 1 || (!!above && number === itemNumber(above) + 1)
}

/** Writers separate scenes with "* * *", whose first star has begun a list. */
const sceneBreakRule = markerRule({
  trigger: '*',
  marker: /^\* $/,
  accepts: (_, [{ listStyleType }]) => listStyleType === 'disc',
  apply: (editor, [, at]) => {
    setBlockType(editor, 'p', { at })
    editor.tf.insertText('* * *')
  },
})

/** A star in the first item of a list is text. Further items have their bullet from Enter, but many people type another one. */
const isSecondStar = (editor: SlateEditor, [{ listStyleType }, at]: NodeEntry<TElement>, marker: string) =>
  marker === '*' && listStyleType === 'disc' && !siblingsOf(editor, at)[(at.at(-1) ?? 0) - 1]?.listStyleType

export const listRules = [
  sceneBreakRule,
  listRule(/^[-*]$/, () => ({ listStyleType: 'disc' })),
  numberRule,
  listRule(/^\[[ x]?]$/, (marker) => ({ listStyleType: 'todo', checked: marker === '[x]' })),
]

/**
 * Whether the text before the caret can be the marker of a block. Not in a table cell, which is stored as one line of
 * text: the next save would lose both the marker and the block.
 */
export const canBeMarker = ({ editor }: { editor: SlateEditor }) =>
  isOutsideCodeBlock({ editor }) &&
  !textBeforeCaret(editor).includes(objectCharacter) &&
  !editor.api.some({ match: { type: 'table' } })

interface MarkerRule {
  /** The typed character that completes the marker. */
  trigger: string
  /** Matches the whole text between the start of the block and the caret. */
  marker: RegExp
  /** In a block that can't be converted, the marker stays text. */
  accepts?: (editor: SlateEditor, block: NodeEntry<TElement>, marker: string) => boolean
  /** Called after the marker was deleted. */
  apply: (editor: SlateEditor, block: NodeEntry<TElement>, marker: string) => void
}

/** Converts a block when a marker such as "#" is typed at its start. */
function markerRule({ trigger, marker, accepts = () => true, apply }: MarkerRule) {
  return defineInputRule({
    target: 'insertText',
    trigger,
    resolve: (context: InsertTextInputRuleContext) => {
      const { editor, options, isCollapsed } = context
      const text = context.getBlockTextBeforeSelection()
      if (options?.at || !isCollapsed || !marker.test(text) || !canBeMarker(context)) return undefined
      const block = editor.api.block()
      return block && accepts(editor, block, text) ? { block, text } : undefined
    },
    apply: ({ editor, getBlockStartRange }, { block, text }) => {
      editor.tf.withoutNormalizing(() => {
        editor.tf.delete({ at: getBlockStartRange() })
        apply(editor, block, text)
      })
    },
  })
}

/** Converts a single block and leaves its neighbours as they are, even in a list. */
function listRule(marker: RegExp, propertiesOf: (marker: string) => ListProperties) {
  return markerRule({
    trigger: ' ',
    marker,
    // Other blocks can't be stored as numbered items: the heading "1. Intro" would lose its number.
    accepts: (editor, block, text) => block[0].type === 'p' && !isSecondStar(editor, block, text),
    apply: (editor, block, text) => makeItem(editor, block, propertiesOf(text)),
  })
}

function makeItem(editor: SlateEditor, [block, at]: NodeEntry<TElement>, properties: ListProperties) {
  editor.tf.unsetNodes(['checked', 'listStart', 'listRestart', 'listRestartPolite'], { at })
  editor.tf.setNodes({ ...properties, indent: itemDepth(block) }, { at })
}

/** The indent that a block has or gets as an item. */
function itemDepth({ indent, listStyleType }: TElement): number {
  const depth = typeof indent === 'number' ? indent : 0
  return listStyleType ? depth : depth + 1
}

function insertHorizontalRule(editor: SlateEditor, block: NodeEntry<TElement>) {
  insertBeforeText(editor, block, { type: 'hr' })
}

/** Inserts a void block before the text of a block, or before a new paragraph if there is none. */
function insertBeforeText(
  editor: SlateEditor,
  [, at]: NodeEntry<TElement>,
  element: Omit<TElement, 'children'>,
) {
  const indent = indentAt(editor, at)
  if (editor.api.isEmpty(at)) {
    editor.tf.removeNodes({ at })
    editor.tf.insertNodes({ ...addedLine(), ...indent }, { at })
  }
  editor.tf.insertNodes({ ...element, ...indent, children: [{ text: '' }] } as TElement, { at })
  editor.tf.select(PathApi.next(at), { edge: 'start' })
}
