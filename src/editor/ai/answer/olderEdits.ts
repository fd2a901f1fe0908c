import type { Descendant, History, Operation, SlateEditor } from 'platejs'
import { changeWithoutEdit } from '../../document/changeWithoutEdit.ts'
import { changeMarks } from '../../marks/comments/commentHistory.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'

interface Aside {
  /** The steps of undo from before an answer. */
  older: History
  /** Those since. */
  newer: History
  /** The note as the older steps know it. */
  children: Descendant[]
  /** Whether comments have divided or joined its texts since. */
  hasNewMarks?: boolean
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
  aside.set(editor, { older: editor.history, newer, children: editor.children })
  editor.history = newer
}

/** Whether comments have divided or joined texts since. The steps fit again only while the note is without newer ones. */
export const hasNewMarks = (editor: SlateEditor): boolean => aside.get(editor)?.hasNewMarks === true

/** Puts them back, before what was written meanwhile. */
export function takeEditsBack(editor: SlateEditor) {
  const { older, children } = aside.get(editor) ?? {}
  if (!older || !children) return
  aside.delete(editor)
  const { undos, redos } = editor.history
  if (undos.length + redos.length > 0) {
    editor.history = { undos: [...older.undos, ...undos], redos }
    return
  }
  // Comments may have divided texts since. The steps take that along once they have the blocks that they know.
  const { children: marked, selection } = editor
  const known = new Map(children.map((block) => [block.id, block]))
  const unmarked = marked.map((block) => known.get(block.id) ?? block)
  changeWithoutEdit(editor, () => replaceChildren(editor, [], unmarked))
  editor.history = older
  changeMarks(editor, () => replaceChildren(editor, [], marked))
  if (selection) editor.tf.select(selection)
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
 * Called before each operation. What is no step of undo may change the note that the older steps know: more of a long one is
 * parsed, or the mark of a comment divides a text. What leaves no trace has put the history aside itself.
 */
export function checkOperation(editor: SlateEditor, { type }: Operation) {
  const known = aside.get(editor)
  const isOwn = expected.has(editor) || known?.newer !== editor.history
  if (!known || isOwn || type === 'set_selection' || editor.api.isSaving() !== false) return
  if (type === 'split_node' || type === 'merge_node' || type === 'set_node') known.hasNewMarks = true
  else forgetOlder(editor)
}

function forgetOlder(editor: SlateEditor) {
  const known = aside.get(editor)
  if (known) known.older = empty()
}
