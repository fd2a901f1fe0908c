import {
  defineInputRule,
  type InsertTextInputRuleContext,
  type NodeEntry,
  type SlateEditor,
  type TElement,
} from 'platejs'
import { outsideCode } from '../outsideCode.ts'
import { objectCharacter, textBeforeCaret } from './textBeforeCaret.ts'

/**
 * Whether what stands before the caret may be taken for the marker of a block. A cell is stored as one line of text:
 * its marker would be gone, and the block with it.
 */
export const mayBeMarker = ({ editor }: { editor: SlateEditor }) =>
  outsideCode({ editor }) &&
  !textBeforeCaret(editor).includes(objectCharacter) &&
  !editor.api.some({ match: { type: 'table' } })

interface MarkerRule {
  /** The typed character that completes the marker. */
  trigger: string
  /** All that stands between the start of the block and the caret. */
  marker: RegExp
  /** In blocks that cannot become what it asks for, the marker stays text. */
  accepts?: (editor: SlateEditor, block: NodeEntry<TElement>) => boolean
  /** Changes the block, from which the marker is gone by then. */
  apply: (editor: SlateEditor, block: NodeEntry<TElement>, marker: string) => void
}

/** Turns a block into another kind when the marker of that kind is typed at its start. */
export const markerRule = ({ trigger, marker, accepts = () => true, apply }: MarkerRule) =>
  defineInputRule({
    target: 'insertText',
    trigger,
    resolve: (context: InsertTextInputRuleContext) => {
      const { editor, options, isCollapsed } = context
      const text = context.getBlockTextBeforeSelection()
      if (options?.at || !isCollapsed || !marker.test(text) || !mayBeMarker(context)) return undefined
      const block = editor.api.block()
      return block && accepts(editor, block) ? { block, text } : undefined
    },
    apply: ({ editor, getBlockStartRange }, { block, text }) => {
      editor.tf.withoutNormalizing(() => {
        editor.tf.delete({ at: getBlockStartRange() })
        apply(editor, block, text)
      })
    },
  })
