import type { History, Operation, SlateEditor } from 'platejs'
import { changeWithoutEdit } from '../../document/changeWithoutEdit.ts'

interface Aside {
  /** The steps of undo from before an answer. */
  older: History
  /** Those since. */
  newer: History
}

const aside = new WeakMap<SlateEditor, Aside>()

/** Editors that an answer, undo or redo is changing now. */
const expected = new WeakSet<SlateEditor>()

const empty = (): History => ({ undos: [], redos: [] })

/**
 * Puts the steps of undo aside while an answer is shown. The framework would adapt all of them to each of its words, which
 * takes seconds after a long text was pasted. They fit again when the answer is gone.
 */
export function setEditsAside(editor: SlateEditor) {
  const newer = empty()
  aside.set(editor, { older: editor.history, newer })
  editor.history = newer
}

/** Puts them back, before what was written meanwhile. */
export function takeEditsBack(editor: SlateEditor) {
  const kept = aside.get(editor)?.older
  if (!kept) return
  aside.delete(editor)
  const { undos, redos } = editor.history
  const isSame = undos.length + redos.length === 0
  editor.history = { undos: [...kept.undos, ...undos], redos: isSame ? kept.redos : redos }
}

/** Changes what an answer shows. */
export function changeAnswer(editor: SlateEditor, change: () => void) {
  const { undos } = editor.history
  const { length } = undos
  expectChange(editor, () => changeWithoutEdit(editor, change))
  // A step that could not be adapted was dropped, and is now a part of the note that the older ones don't know.
  if (undos.length < length) forgetOlder(editor)
}

export function expectChange(editor: SlateEditor, change: () => void) {
  const isOuter = !expected.has(editor)
  expected.add(editor)
  try {
    change()
  } finally {
    if (isOuter) expected.delete(editor)
  }
}

/**
 * Called before each operation. The mark of a new comment, for example, is no step of undo, but may divide a text that older
 * steps are about. What leaves no trace has put the history aside itself.
 */
export function checkOperation(editor: SlateEditor, { type }: Operation) {
  const isOwn = expected.has(editor) || aside.get(editor)?.newer !== editor.history
  if (!isOwn && !type.startsWith('set_') && editor.api.isSaving() === false) forgetOlder(editor)
}

function forgetOlder(editor: SlateEditor) {
  const known = aside.get(editor)
  if (known) known.older = empty()
}
