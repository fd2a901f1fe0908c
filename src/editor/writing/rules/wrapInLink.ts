import { PathApi, PointApi, type SlateEditor, type TRange } from 'platejs'

/** Turns inline content into a link. A caret right behind it stays outside: what is typed next is not part of it. */
export function wrapInLink(editor: SlateEditor, url: string, at: TRange) {
  const content = editor.api.rangeRef(at, { affinity: 'inward' })
  editor.tf.withoutNormalizing(() => {
    editor.tf.wrapNodes({ type: 'a', url, children: [] }, { at, split: true })
    const wrapped = content.unref()
    const [, link] = (wrapped && editor.api.above({ at: wrapped, match: { type: 'a' } })) ?? []
    const behind = link && PathApi.next(link)
    if (behind && !editor.api.node(behind)) editor.tf.insertNodes({ text: '' }, { at: behind })
  })
  leaveLink(editor)
}

/** Moves the caret from an end of a link to the text beside it. */
export function leaveLink(editor: SlateEditor) {
  const caret = editor.api.isCollapsed() && editor.selection?.focus
  const [, link] = editor.api.above({ match: { type: 'a' } }) ?? []
  if (!caret || !link) return
  if (editor.api.isEnd(caret, link)) editor.tf.select(PathApi.next(link), { edge: 'start' })
  else if (editor.api.isStart(caret, link)) editor.tf.select(PathApi.previous(link) ?? caret, { edge: 'end' })
}

/** Does so before a text is typed, which is not part of the link, unless it corrects the last letters of the link. */
export function leaveFinishedLink(editor: SlateEditor, typed = '') {
  const change = editor.history.undos.at(-1)?.operations.at(-1)
  const isInText = change?.type === 'remove_text' || change?.type === 'insert_text'
  const added = change?.type === 'insert_text' ? change.text.length : 0
  const caret = editor.selection?.focus
  const isCorrection =
    isInText && caret && PointApi.equals(caret, { path: change.path, offset: change.offset + added })
  if (!isCorrection || /^\s/.test(typed)) leaveLink(editor)
}
