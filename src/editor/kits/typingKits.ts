import {
  BaseFootnoteDefinitionPlugin,
  BaseFootnoteInputPlugin,
  BaseFootnoteReferencePlugin,
} from '@platejs/footnote'
import {
  createTextSubstitutionInputRule,
  defineInputRule,
  ExitBreakPlugin,
  type History,
  type InsertTextInputRuleContext,
  NodeApi,
  OperationApi,
  PathApi,
  PointApi,
  RangeApi,
  type SlateEditor,
  type TextSubstitutionPattern,
  TrailingBlockPlugin,
} from 'platejs'
import { createPlatePlugin, toPlatePlugin } from 'platejs/react'
import { endsWithPrices } from '../../contracts/notes/isFormula.ts'
import { addedLine, isAddedLine } from '../document/trailingLine.ts'
import { EmojiInputElement } from '../kinds/emojiInput/EmojiInputElement.tsx'
import {
  FootnoteDefinitionElement,
  FootnoteInputElement,
  FootnoteReferenceElement,
} from '../kinds/footnotes/footnoteElements.tsx'
import { SlashInputElement } from '../kinds/slashInput/SlashInputElement.tsx'
import { HashtagElement } from '../kinds/tags/HashtagElement.tsx'
import { HashtagInputElement } from '../kinds/tags/HashtagInputElement.tsx'
import { hasAndroidKeyboard } from '../surface/androidInput.ts'
import { parseWholeNote } from '../surface/longNotes/UnparsedText.ts'
import { typingPause } from '../surface/writeInField.ts'
import { openOnTrigger } from '../writing/combobox/inputElement.ts'
import { inProse } from '../writing/rules/inProse.ts'
import { endsWithRule, ruleBeforeCaret } from '../writing/rules/ruleSteps.ts'
import { objectCharacter, textBeforeCaret } from '../writing/rules/textBeforeCaret.ts'
import { isPartOfLonger, textSubstitutions } from '../writing/rules/textSubstitutions.ts'

const inlineVoid = { isElement: true, isInline: true, isVoid: true }

/** Chinese and Japanese have no spaces between words, and none behind full-width punctuation. */
const spaceless = String.raw`[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\u3001-\u303F\uFF01-\uFF1F]`

/** Tags, and the combobox that "#" opens. */
export const HashtagKit = [
  createPlatePlugin({
    key: 'mention',
    node: { ...inlineVoid, isMarkableVoid: true, component: HashtagElement },
  }).overrideEditor(({ editor, tf: { insertText } }) => ({
    transforms: {
      insertText: openOnTrigger(editor, insertText, {
        character: '#',
        after: new RegExp(`^(?:[\\s"'${objectCharacter}]?|${spaceless})$`, 'u'),
        input: 'mention_input',
      }),
    },
  })),
  createPlatePlugin({
    key: 'mention_input',
    editOnly: true,
    node: { ...inlineVoid, component: HashtagInputElement },
  }),
]

/** The combobox that ":" opens. */
export const EmojiKit = [
  createPlatePlugin({ key: 'emoji', editOnly: true }).overrideEditor(({ editor, tf: { insertText } }) => ({
    transforms: {
      insertText: openOnTrigger(editor, insertText, { character: ':', after: /^\s?$/, input: 'emoji_input' }),
    },
  })),
  createPlatePlugin({
    key: 'emoji_input',
    editOnly: true,
    node: { ...inlineVoid, component: EmojiInputElement },
  }),
]

/** The combobox that "/" opens, which inserts blocks. */
export const SlashKit = [
  createPlatePlugin({ key: 'slash_command', editOnly: true }).overrideEditor(
    ({ editor, tf: { insertText } }) => ({
      transforms: {
        insertText: openOnTrigger(editor, insertText, {
          character: '/',
          after: /^\s?$/,
          input: 'slash_input',
        }),
      },
    }),
  ),
  createPlatePlugin({
    key: 'slash_input',
    editOnly: true,
    node: { ...inlineVoid, component: SlashInputElement },
  }),
]

/** Footnotes, and the combobox that "[^" opens. */
export const FootnoteKit = [
  // The framework's own trigger would open the combobox in code too.
  toPlatePlugin(BaseFootnoteReferencePlugin, { options: { triggerQuery: () => false } })
    .overrideEditor(({ editor, tf: { insertText } }) => {
      const open = openOnTrigger(editor, insertText, {
        character: '^',
        after: /^\[$/,
        input: 'footnoteInput',
      })
      return {
        transforms: {
          insertText: (text, options) => {
            // The number that it offers depends on all of the others.
            if (text === '^' && textBeforeCaret(editor).endsWith('[')) parseWholeNote(editor)
            open(text, options)
          },
        },
      }
    })
    .withComponent(FootnoteReferenceElement),
  toPlatePlugin(BaseFootnoteInputPlugin).withComponent(FootnoteInputElement),
  toPlatePlugin(BaseFootnoteDefinitionPlugin).withComponent(FootnoteDefinitionElement),
]

/** Arrows, fractions, typographic quotes and the like. */
export const AutoformatKit = [
  createPlatePlugin({
    key: 'autoformatShortcuts',
    editOnly: true,
    inputRules: [
      substitutionRule([{ match: '<=', format: '≤' }], isBehindText),
      ...textSubstitutions.map((patterns) => substitutionRule(patterns)),
    ],
  }),
]

function substitutionRule(patterns: TextSubstitutionPattern[], isEnabled = enabled) {
  const rule = createTextSubstitutionInputRule({ enabled: isEnabled, patterns })
  return defineInputRule({
    ...rule,
    resolve: (context) => {
      const match = rule.resolve?.(context)
      const typed = context.getBlockTextBeforeSelection() + context.text
      return match && !isPartOfLonger(typed.slice(0, typed.length - match.end.length)) ? match : undefined
    },
    // An opening quote with marks of its own is a text node, which would be gone before its replacement is inserted.
    apply: (context, match) => {
      context.editor.tf.withoutNormalizing(() => void rule.apply(context, match))
    },
  })
}

/** Whether the line has a figure such as "room 3/4", for which people have taken a fraction back. They need not do so again there. */
function hasFigure({ getBlockEntry }: InsertTextInputRuleContext): boolean {
  const [line] = getBlockEntry() ?? []
  const texts = line ? Array.from(NodeApi.texts(line)) : []
  return texts.some(([{ text, code }]) => !code && /(?<![\d/])\d\/[2-9](?![\d/])/.test(text))
}

/** Quotes come in pairs, and open with the character that closes them. */
function enabled(context: InsertTextInputRuleContext) {
  const text = context.getBlockTextBeforeSelection() + context.text
  if (/\d\/\d+$/.test(text) && hasFigure(context)) return false
  if (isAbout.test(text) || (/\(c\)$/i.test(text) && isThirdPoint(context, text))) return false
  return inProse(/["']/.test(context.text) ? context.text : undefined)(context)
}

/** At the start of a line, "<=" is an arrow. Behind text it compares, and only "<==" is one. */
function isBehindText(context: InsertTextInputRuleContext) {
  return /\S\s*<$/.test(textBeforeCaret(context.editor)) && enabled(context)
}

/** "~" only makes a subscript behind a letter. */
const isAbout = /(?<![\p{L}₀-₉])~[\d+-]$/u

/** Whether "(c)" follows "(b)", in its line or the one above, or a number, as in "12(c)", or is a chord among others. */
function isThirdPoint({ editor, getBlockEntry }: InsertTextInputRuleContext, text: string): boolean {
  const [, at] = getBlockEntry() ?? []
  const above = at && PathApi.hasPrevious(at) && editor.api.string(PathApi.previous(at))
  return /(?:\d| {2}|\([abd-h]\).*)\(c\)$/i.test(text) || /\(b\)/i.test(above || '')
}

/** Shows, with the key behind them, that signs close no pair: in "*2 and 3*9", "~3 h until OD~0.5", and at the start of "==so==". */
const noPair = /\d[*~_]\d$|\s[^\s~]+~[\p{L}\d]$|(?:^|\s)==[\p{L}\p{N}]$/u

let lastTyped = 0

/**
 * Undo takes back what was typed since the last pause, a line at most. The framework alone would take all words since the
 * last line break.
 */
export const UndoStepKit = [
  createPlatePlugin({ key: 'undoSteps', editOnly: true }).overrideEditor(
    ({ editor, tf: { deleteBackward, insertText, writeHistory } }) => ({
      transforms: {
        // The framework forgets all but the last 100 steps. Joined, older ones still bring their words back.
        writeHistory: (stack, batch) => {
          writeHistory(stack, batch)
          if (editor.history.undos.length > 100) joinShortest(editor.history.undos)
        },
        deleteBackward: (unit) => {
          if (unit === 'character' && ruleBeforeCaret(editor)?.isReplacement) editor.undo()
          else deleteBackward(unit)
        },
        insertText: (text, options) => {
          // Only a digit tells a decimal point from the end of a sentence.
          const point = /^\d/.test(text) ? (/[.,]$/.exec(textBeforeCaret(editor))?.[0] ?? '') : ''
          const step = ruleBeforeCaret(editor, point)
          const typed = step ? step.typed + point + text.slice(0, 1) : ''
          if (isPartOfLonger(typed) || noPair.test(typed) || endsWithPrices(typed)) {
            if (point) editor.undo()
            editor.undo()
            if (point) insertText(point)
          }
          if (endsWithRule(editor)) editor.tf.setSplittingOnce(true)
          const isAfterPause = performance.now() - lastTyped > typingPause && editor.api.isCollapsed()
          lastTyped = performance.now()
          const { operations = [] } = editor.history.undos.at(-1) ?? {}
          const [first, last] = [operations[0], operations.at(-1)]
          if (last?.type === 'insert_text' && OperationApi.isTextOperation(first)) {
            const isBetweenWords = /[\s，。！？]/.test(last.text.slice(-1) + text.slice(0, 1))
            const length = last.offset + last.text.length - first.offset
            if (isAfterPause || (isBetweenWords && length > 80)) editor.tf.setSplittingOnce(true)
          }
          insertText(text, options)
        },
      },
    }),
  ),
]

/** Joins two neighbours among the older steps, so that none takes back much more than the others. */
function joinShortest(steps: History['undos']) {
  const lengths = steps.map(({ operations }) => operations.length)
  const pairs = lengths.slice(0, 50).map((length, at) => length + (lengths[at + 1] ?? 0))
  const at = pairs.indexOf(Math.min(...pairs))
  const [first, next] = steps.slice(at)
  if (!first || !next) return
  first.operations.push(...next.operations)
  steps.splice(at + 1, 1)
}

/** Joins composed letters to one step of the undo history. On Android, each replaces the whole word so far. */
export const CompositionKit = [
  createPlatePlugin({ key: 'composition', editOnly: true, enabled: hasAndroidKeyboard }).overrideEditor(
    ({ editor, tf: { insertText } }) => ({
      transforms: {
        insertText: (text, options) => {
          const insert = () => insertText(text, options)
          if (!options?.at && isLastTyped(editor)) editor.tf.withMerging(insert)
          else insert()
        },
      },
    }),
  ),
]

/** Whether the selection is exactly what was typed last. */
function isLastTyped({ api, history, selection }: SlateEditor): boolean {
  const last = history.undos.at(-1)?.operations.at(-1)
  if (!selection || last?.type !== 'insert_text') return false
  const [start, end] = RangeApi.edges(selection)
  const typed = { path: last.path, offset: last.offset }
  return (
    api.isExpanded() &&
    PointApi.equals(start, typed) &&
    PointApi.equals(end, { ...typed, offset: last.offset + last.text.length })
  )
}

/** Inserts a paragraph after or before the block with the caret. */
export const ExitBreakKit = [
  toPlatePlugin(ExitBreakPlugin, {
    shortcuts: {
      insert: { keys: 'mod+enter' },
      insertBefore: { keys: 'mod+shift+enter' },
    },
  }),
]

/** Keeps an empty paragraph at the end of the note. */
export const TrailingBlockKit = [
  toPlatePlugin(TrailingBlockPlugin, {
    options: {
      exclude: ['hidden_block'],
      insert: (editor, { at }) => editor.tf.insertNodes(addedLine(), { at }),
    },
  }).overrideEditor(({ editor, tf: { insertBreak } }) => ({
    transforms: {
      // Below a heading at the end, the new line takes the place of the empty one. The end of the note would else be below the text.
      insertBreak: () => {
        insertBreak()
        const { path: [at = 0] = [] } = editor.selection?.focus ?? {}
        const [line, next] = editor.children.slice(at)
        if (line?.type === 'p' && next && isAddedLine(next)) editor.tf.removeNodes({ at: [at + 1] })
      },
    },
  })),
]
