import {
  type Descendant,
  type History,
  nanoid,
  type Point,
  PointApi,
  RangeApi,
  type SlateEditor,
  type TRange,
} from 'platejs'
import { unchangedEnds } from '../../../platform/unchangedEnds.ts'
import { recordSafely } from './recordSafely.ts'
import { replaceChildren } from './replaceChildren.ts'
import { type Decide, resolveBlocks } from './resolveSuggestions.ts'
import { SuggestionPlugin } from './SuggestionPlugin.ts'
import { blockSuggestion } from './suggestionData.ts'
import { takeOutRemoved } from './takeOutRemoved.ts'

interface State {
  children: Descendant[]
  selection: TRange | null
}

type Step = History['undos'][number]
type WritingKind = 'insert_text' | 'remove_text'

/** The document before the edits that are not recorded yet. */
const starts = new WeakMap<SlateEditor, State>()
/** Editors whose changes are no suggestions now. */
const paused = new WeakSet<SlateEditor>()

/** The last step of undo in which letters were typed or deleted one by one, and the caret after it. */
const writing = new WeakMap<SlateEditor, { kind: WritingKind; step: Step; caret?: Point }>()

/** Called before each operation. */
export function rememberStart(editor: SlateEditor) {
  if (starts.has(editor) || paused.has(editor) || !editor.getOption(SuggestionPlugin, 'isSuggesting')) return
  // What is not saved in the undo history, such as a mark of a comment or undo itself, is no edit.
  if (editor.api.isSaving() === false) return
  const { children, selection } = editor
  starts.set(editor, { children, selection })
}

/** Takes removed text out of the way of an edit. The recording puts it back. */
export function prepareEdit(editor: SlateEditor) {
  if (paused.has(editor) || !editor.getOption(SuggestionPlugin, 'isSuggesting')) return
  const { children } = editor
  takeOutRemoved(editor)
  const start = starts.get(editor)
  if (start && editor.children !== children && editor.api.isCollapsed()) start.selection = editor.selection
}

/**
 * Turns the edits since the last call into suggestions. The edits themselves are made as always, so that every key, rule and
 * command does what it does without the mode; what they deleted is put back afterwards, marked as removed.
 */
export function recordSuggestions(editor: SlateEditor) {
  const start = starts.get(editor)
  starts.delete(editor)
  if (!start || start.children === editor.children) return
  const { children }: { children: Descendant[] } = editor
  const before = start.children
  const unchanged = unchangedEnds(before, children)
  const from = unchanged.start
  let { end } = unchanged

  // A line whose end is suggested goes on in the next one, if that end is removed.
  const isOpen = (line?: Descendant) => !!line && blockSuggestion(line) !== undefined
  while (end > 0 && (isOpen(before[before.length - end - 1]) || isOpen(children[children.length - end - 1])))
    end--

  const to = children.length - end
  const { selection, marks } = editor
  const ends = selection ? [selection.anchor, selection.focus] : []
  const inside = ends.filter(({ path: [block = 0] }) => block >= from && block < to)
  const fresh = {
    id: nanoid(),
    createdAt: Date.now(),
    userId: editor.getOption(SuggestionPlugin, 'currentUserId'),
  }
  const after = children.slice(from, to)
  const toRegion = ({ path: [block = 0, ...path], offset }: Point) => ({
    path: [block - from, ...path],
    offset,
  })
  const { blocks, points } = recordSafely(before.slice(from, before.length - end), after, fresh, {
    points: inside.map(toRegion),
    side: hasDeletedForward(start.selection, selection) ? 'before' : 'after',
    replaced: replacedRange(start.selection, selection).map(toRegion),
  })
  if (blocks === after) return
  withoutSuggestions(editor, () => {
    editor.tf.withoutNormalizing(() =>
      replaceChildren(editor, [], [...children.slice(0, from), ...blocks, ...children.slice(to)]),
    )
    if (inside.length !== ends.length || !selection) return
    const [anchor, focus] = points.map(({ path: [block = 0, ...path], offset }) => ({
      path: [block + from, ...path],
      offset,
    }))
    if (anchor && focus) editor.tf.select({ anchor, focus })
    // Those of the text that is typed next. Each operation resets them, and the word behind an italic one would be italic.
    editor.marks = marks
  })
  const step = editor.history.undos.at(-1)
  const last = writing.get(editor)
  const kind = last && last.step === step ? last.kind : writingKind(step, start.selection)
  if (step && kind) writing.set(editor, { kind, step, caret: editor.selection?.anchor })
}

function writingKind(step: Step | undefined, before: TRange | null): WritingKind | undefined {
  const types = step?.operations.map(({ type }) => type) ?? []
  // The first letter may have replaced selected words.
  if (types[0] === 'insert_text' || (RangeApi.isExpanded(before) && types.includes('insert_text'))) {
    return 'insert_text'
  }
  return types[0] === 'remove_text' && RangeApi.isCollapsed(before) ? 'remove_text' : undefined
}

/** Whether the next letter belongs to the last step of undo. A typing rule that a blank or a mark triggers is a step of its own. */
export const continuesTyping = (editor: SlateEditor, text: string): boolean =>
  /^[\p{L}\p{N}]+$/u.test(text) && continuesStep(editor, 'insert_text')

/** Whether the next letter that Backspace deletes belongs to the last step of undo. Joining two lines is a step of its own. */
export const continuesDeleting = (editor: SlateEditor): boolean =>
  continuesStep(editor, 'remove_text') && !editor.api.isAt({ start: true })

/** The framework takes a step as finished when it ends with what was recorded. */
function continuesStep(editor: SlateEditor, kind: WritingKind): boolean {
  const last = writing.get(editor)
  const { anchor } = editor.selection ?? {}
  if (last?.kind !== kind || last.step !== editor.history.undos.at(-1) || !last.caret || !anchor) return false
  return editor.api.isCollapsed() && PointApi.equals(last.caret, anchor)
}

/** The ends of the text that was selected in one block, if the edit has left only a caret. */
function replacedRange(before: TRange | null, after: TRange | null): Point[] {
  if (!before || !after || RangeApi.isCollapsed(before) || RangeApi.isExpanded(after)) return []
  if (before.anchor.path[0] !== before.focus.path[0]) return []
  return RangeApi.edges(before)
}

/** The caret must get past text that was selected or behind it, or the next key would do nothing. */
const hasDeletedForward = (before: TRange | null, after: TRange | null) =>
  !!before &&
  !!after &&
  (RangeApi.isExpanded(before) ? RangeApi.isCollapsed(after) : PointApi.equals(before.anchor, after.anchor))

/** Makes changes that are no suggestions. */
export function withoutSuggestions(editor: SlateEditor, change: () => void) {
  const wasPaused = paused.has(editor)
  paused.add(editor)
  try {
    change()
  } finally {
    if (!wasPaused) paused.delete(editor)
  }
}

/** Accepts or rejects suggestions of the note. Undo takes it back. */
export function decideSuggestions(editor: SlateEditor, decide: Decide) {
  withoutSuggestions(editor, () =>
    editor.tf.withoutNormalizing(() => replaceChildren(editor, [], resolveBlocks(editor.children, decide))),
  )
}
