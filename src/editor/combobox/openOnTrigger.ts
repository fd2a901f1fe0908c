import type { SlateEditor } from 'platejs'
import { outsideCode } from '../outsideCode.ts'
import { textBeforeCaret } from '../rules/textBeforeCaret.ts'
import { showNow } from '../surface/showNow.ts'

interface Trigger {
  /** The typed character that opens the combobox. */
  character: string
  /** What may stand right before it; nothing stands before it at the start of a block. */
  after: RegExp
  /** The element that holds the combobox while it is open. */
  input: string
}

type InsertText = SlateEditor['tf']['insertText']

/** Puts the field of a combobox into the text in place of the character that calls for it. */
export const openOnTrigger =
  (editor: SlateEditor, insertText: InsertText, { character, after, input }: Trigger): InsertText =>
  (text, options) => {
    const isCalled =
      text === character &&
      !options?.at &&
      editor.api.isCollapsed() &&
      outsideCode({ editor }) &&
      after.test(textBeforeCaret(editor).slice(-1))
    if (!isCalled) return insertText(text, options)
    editor.tf.withoutSaving(() =>
      editor.tf.insertNodes({
        type: input,
        trigger: character,
        userId: editor.meta.userId,
        children: [{ text: '' }],
      }),
    )
    showNow(editor)
  }
