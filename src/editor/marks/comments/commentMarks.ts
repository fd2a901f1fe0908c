import {
  NodeApi,
  type NodeEntry,
  type Path,
  type SlateEditor,
  TextApi,
  type TRange,
  type TText,
} from 'platejs'
import { changeMarks } from './commentHistory.ts'

/** On the words of a comment that is still being written. */
export const draftKey = 'comment_draft'

const prefix = 'comment_'

/** On the words of AI comments that nobody has accepted yet. */
export const transientKey = 'commentTransient'

export const threadKey = (id: string) => `${prefix}${id}`

export const isCommentKey = (key: string) => key.startsWith('comment')

/** The ids of the threads on a text. The last one was added last. */
export const threadsOf = (text: object): string[] =>
  Object.keys(text).flatMap((key) =>
    key.startsWith(prefix) && key !== draftKey ? [key.slice(prefix.length)] : [],
  )

/** The thread that a click on the text opens. */
export const threadOf = (text: object): string | undefined =>
  draftKey in text ? undefined : threadsOf(text).at(-1)

/** Marks the text in a range, except that of tags and other void elements. */
export function setCommentMark(editor: SlateEditor, at: TRange, ...keys: string[]) {
  const marks = Object.fromEntries(['comment', ...keys].map((key) => [key, true]))
  changeMarks(editor, () => {
    editor.tf.setNodes(marks, { at, split: true, match: TextApi.isText })
    joinMarked(editor, keys)
  })
}

/** Removes marks of comments, such as that of a thread, wherever they are. */
export function removeCommentMarks(editor: SlateEditor, keys: readonly string[]) {
  const marked = commentLeaves(editor, (text) => keys.some((key) => key in text))
  if (marked.length === 0) return
  changeMarks(editor, () => {
    for (const [text, path] of marked.reverse()) {
      const rest = threadsOf(text).some((id) => !keys.includes(threadKey(id)))
      const isDraft = draftKey in text && !keys.includes(draftKey)
      const gone = rest || isDraft ? keys : [...keys, 'comment', transientKey]
      const properties = Object.fromEntries(gone.flatMap((key) => (key in text ? [[key, text[key]]] : [])))
      editor.tf.apply({ type: 'set_node', path, properties, newProperties: {} })
      joinTexts(editor, path)
    }
  })
}

/** Turns the draft into a thread. */
export function nameDraft(editor: SlateEditor, id: string) {
  changeMarks(editor, () => {
    for (const [, path] of commentLeaves(editor, (text) => draftKey in text)) {
      editor.tf.apply({
        type: 'set_node',
        path,
        properties: { [draftKey]: true },
        newProperties: { [threadKey(id)]: true },
      })
    }
    joinMarked(editor, [threadKey(id)])
  })
}

/** Otherwise the framework would merge these texts with the next edit or undo, and the steps of undo would not know. */
function joinMarked(editor: SlateEditor, keys: readonly string[]) {
  const marked = commentLeaves(editor, (text) => keys.some((key) => key in text))
  for (const [, path] of marked.reverse()) joinTexts(editor, path)
}

/** Merges a text with its neighbours if they have the same marks, as the framework does after an edit. */
function joinTexts(editor: SlateEditor, path: Path) {
  const [index = 0] = path.slice(-1)
  const parent = path.slice(0, -1)
  for (const position of [index + 1, index]) {
    const texts = [position - 1, position].map((at) => at >= 0 && NodeApi.get(editor, [...parent, at]))
    const [before, after] = texts
    if (!before || !after || !TextApi.isText(before) || !TextApi.isText(after)) continue
    if (!TextApi.equals(before, after, { loose: true })) continue
    const { text: _, ...properties } = after
    const at = [...parent, position]
    editor.tf.apply({ type: 'merge_node', path: at, position: before.text.length, properties })
  }
}

/** The texts with marks of comments, in their order in the note. */
export function commentLeaves(editor: SlateEditor, match: (text: TText) => boolean): NodeEntry<TText>[] {
  const found: NodeEntry<TText>[] = []
  for (const [index, block] of editor.children.entries()) {
    if (!hasComments(block)) continue
    for (const [text, path] of NodeApi.texts(block)) {
      if (text.comment && match(text)) found.push([text, [index, ...path]])
    }
  }
  return found
}

/** The threads with marked words, and the draft. */
export const commentKeys = (editor: SlateEditor): string[] => [
  ...new Set(
    commentLeaves(editor, () => true).flatMap(([text]) =>
      Object.keys(text).filter((key) => key.startsWith(prefix)),
    ),
  ),
]

/** By block, since an edit replaces only the changed ones. */
const known = new WeakMap<object, boolean>()

export function hasComments(node: object): boolean {
  if (!('children' in node) || !Array.isArray(node.children)) return 'comment' in node
  const had = known.get(node)
  if (had !== undefined) return had
  const has = node.children.some(hasComments)
  known.set(node, has)
  return has
}
