import { type History, type Operation, OperationApi, type Point, PointApi, type SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { recordSuggestions, withoutSuggestions } from '../../marks/suggestions/recordSuggestions.ts'

interface RuleStep {
  /** The text before the caret as it was typed. */
  typed: string
  /** Whether a single character has taken the place of typed ones, such as "½". */
  isReplacement: boolean
  caret?: Point
}

/** The steps of undo that typing rules have made. */
const ruleSteps = new WeakMap<History['undos'][number], RuleStep>()

function lastRuleStep({ history }: SlateEditor, keysBehind = 0): RuleStep | undefined {
  const step = history.undos.at(-1 - keysBehind)
  return step && ruleSteps.get(step)
}

/** Whether the last change was made by a typing rule. */
export const endsWithRule = (editor: SlateEditor): boolean => lastRuleStep(editor) !== undefined

/** What a typing rule has just changed, if the caret is still behind it, or behind the `key` that was typed next. */
export function ruleBeforeCaret(editor: SlateEditor, key = ''): RuleStep | undefined {
  const last = lastRuleStep(editor, key.length)
  const { anchor } = editor.selection ?? {}
  if (!last?.caret || !anchor || !editor.api.isCollapsed()) return undefined
  if (key && !isBehindCharacter(editor, editor.history.undos.at(-1)?.operations.at(-1))) return undefined
  const caret = { ...last.caret, offset: last.caret.offset + key.length }
  return PointApi.equals(anchor, caret) ? last : undefined
}

/**
 * Makes what a typing rule does a step of undo, which brings back what was typed. The rule takes the place of the last key, so
 * this is typed first, and taken back with the step.
 */
export function registerRuleSteps(editor: PlateEditor) {
  let isApplying = false
  for (const rule of editor.meta.inputRules.insertText.all) {
    const { apply } = rule
    rule.apply = (context, match) => {
      // The replacement of one rule may complete another.
      if (isApplying) return apply(context, match)
      const typed = context.getBlockTextBeforeSelection() + context.text
      let isHandled = false
      isApplying = true
      try {
        const takeBack = typeKey(editor, () => context.insertText(context.text))
        editor.tf.withNewBatch(() => {
          takeBack()
          isHandled = apply(context, match) !== false
        })
      } finally {
        isApplying = false
      }
      // A link leaves the key behind it to be typed as usual.
      const step = editor.history.undos.at(-1)
      if (!isHandled || !step) return isHandled
      const isReplacement = isBehindCharacter(editor, step.operations.at(-1))
      recordSuggestions(editor)
      ruleSteps.set(step, { typed, isReplacement, caret: editor.selection?.anchor })
      return true
    }
  }
}

/** Returns a function that leaves the note as it was before. */
function typeKey(editor: SlateEditor, type: () => void): () => void {
  const { marks, operations, selection } = editor
  const count = operations.length
  type()
  recordSuggestions(editor)
  const typed = operations.slice(count).filter((operation) => !OperationApi.isSelectionOperation(operation))
  return () => {
    withoutSuggestions(editor, () =>
      editor.tf.withoutNormalizing(() => {
        for (const operation of typed.toReversed()) editor.tf.apply(OperationApi.inverse(operation))
        if (selection) editor.tf.select(selection)
      }),
    )
    editor.marks = marks
  }
}

/** Whether the caret is behind a single character that the last operation has inserted. */
function isBehindCharacter({ selection }: SlateEditor, last?: Operation): boolean {
  if (!selection || last?.type !== 'insert_text' || last.text.length !== 1) return false
  return PointApi.equals(selection.anchor, { path: last.path, offset: last.offset + 1 })
}
