import { type History, type Operation, type Point, PointApi, type SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'

type Step = History['undos'][number]
type InsertText = Extract<Operation, { type: 'insert_text' }>

/** The steps of undo that typing rules have made. */
const ruleSteps = new WeakSet<object>()

/** Whether the last change was made by a typing rule. */
export function endsWithRule({ history }: SlateEditor): boolean {
  const step = history.undos.at(-1)
  return !!step && ruleSteps.has(step)
}

/** The character that has just taken the place of typed ones, such as "½", if the caret is behind it. */
export function lastReplacement(editor: SlateEditor): string | undefined {
  const last = endsWithRule(editor) && editor.api.isCollapsed() && typedBefore(editor)
  return last && last.text.length === 1 ? last.text : undefined
}

/** What was last typed, if the caret is behind it. */
function typedBefore({ history, selection }: SlateEditor): InsertText | undefined {
  const last = history.undos.at(-1)?.operations.at(-1)
  if (!selection || last?.type !== 'insert_text') return undefined
  return PointApi.equals(selection.anchor, endOf(last)) ? last : undefined
}

const endOf = ({ path, offset, text }: InsertText): Point => ({
  path,
  offset: offset + text.length,
})

/**
 * Makes what a typing rule does a step of undo, which brings back what was typed. The rule takes the place of the last key, so
 * the history has to be told of it.
 */
export function registerRuleSteps(editor: PlateEditor) {
  let isApplying = false
  for (const rule of editor.meta.inputRules.insertText.all) {
    const { apply } = rule
    rule.apply = (context, match) => {
      const caret = editor.selection?.anchor
      // The replacement of one rule may complete another.
      const isOwnStep = !isApplying && !editor.getOption(SuggestionPlugin, 'isSuggesting')
      if (!caret || !isOwnStep) return apply(context, match)
      const step = recordKey(editor, { ...caret, text: context.text })
      let isHandled = false
      isApplying = true
      try {
        editor.tf.withMerging(() => {
          isHandled = apply(context, match) !== false
        })
      } finally {
        isApplying = false
      }
      // A link leaves the key behind it to be typed as usual.
      if (isHandled) ruleSteps.add(step)
      return isHandled
    }
  }
}

/** Records that a key was typed, and begins the next step with its deletion. */
function recordKey(editor: SlateEditor, key: Point & { text: string }): Step {
  const { selection, history } = editor
  const typed: InsertText = { type: 'insert_text', ...key }
  if (typedBefore(editor) && !editor.api.isSplittingOnce()) history.undos.at(-1)?.operations.push(typed)
  else history.undos.push({ operations: [typed], selectionBefore: selection })
  editor.tf.setSplittingOnce(false)
  const caret = endOf(typed)
  const step: Step = {
    operations: [{ type: 'remove_text', ...key }],
    selectionBefore: { anchor: caret, focus: caret },
  }
  history.undos.push(step)
  return step
}
