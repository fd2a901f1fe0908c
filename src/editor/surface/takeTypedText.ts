import type { SlateEditor } from 'platejs'

/** From so many blocks on. In shorter notes the browser writes: only then do some systems correct what is typed. */
const longNote = 100

/** Its keyboards change the text behind the editor's back, which has its own way to follow them. */
const isAndroid = /Android/.test(navigator.userAgent)

/**
 * Writes a typed letter in place of the browser, which would first count all characters before the caret. Answers
 * whether it did: all that is not plain typing at the caret is left to the framework.
 */
export function takeTypedText(editor: SlateEditor, event: InputEvent): boolean {
  const { inputType, data, cancelable, isComposing } = event
  if (inputType !== 'insertText' || !data || !cancelable || isComposing || isAndroid) return false
  const [target] = event.getTargetRanges()
  const place =
    target?.collapsed && editor.api.toSlateRange(target, { exactMatch: false, suppressThrow: true })
  if (!place) return false
  // A letter may come before the news that the caret has moved. The framework would put the caret back behind it.
  editor.tf.select(place)
  if (editor.children.length < longNote) return false
  event.preventDefault()
  editor.tf.insertText(data)
  return true
}
