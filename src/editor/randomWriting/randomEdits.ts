import { NodeApi, type Point } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { random } from '../markdown/roundTrip/random.ts'
import { blockSuggestion, isRemovedInline } from '../marks/suggestions/suggestionData.ts'
import { openNote, pressKeys } from '../testNote.ts'

/** What somebody does in an editor that is not rendered. The places are parts of the note: 0 is its start, and 1 its end. */
export interface Edit {
  kind: string
  from: number
  to: number
}

/** How each kind of edit is made. */
export type EditKinds = Record<string, (editor: PlateEditor, edit: Edit) => unknown>

const pasted = ['P', 'Q'].map((text) => ({ type: 'p', children: [{ text }] }))

export const textEdits: EditKinds = {
  write: (editor) => editor.tf.insertText('X'),
  deleteBackward: (editor) => editor.tf.deleteBackward('character'),
  deleteForward: (editor) => editor.tf.deleteForward('character'),
  breakLine: (editor) => editor.tf.insertBreak(),
  paste: (editor) => editor.tf.insertFragment(pasted),
  move: (editor, { from }) => select(editor, { from, to: from }),
  delete(editor, edit) {
    if (select(editor, edit)) editor.tf.deleteFragment()
  },
  bold(editor, edit) {
    if (select(editor, edit)) pressKeys(editor, 'mod+b')
    editor.tf.collapse({ edge: 'end' })
  },
}

export const notes = [
  'one two\n\nthree four\n\nfive',
  '# head\n\nbody text\n\n- item a\n- item b',
  'a **bold** c\n\n> quote it\n\nend',
]

export function randomEdits(seed: number, kinds: EditKinds, length = 8): Edit[] {
  const next = random(seed)
  const names = Object.keys(kinds)
  return Array.from({ length }, () => ({
    kind: names[Math.floor(next() * names.length)] ?? '',
    from: next(),
    to: next(),
  }))
}

/** Opens a note and edits it. */
export async function edit(note: string, edits: Edit[], kinds: EditKinds): Promise<PlateEditor> {
  const editor = openNote(note)
  await rendered()
  for (const one of edits) {
    await kinds[one.kind]?.(editor, one)
    await rendered()
  }
  return editor
}

/** The editor renders between two keys. */
export async function rendered() {
  for (let count = 0; count < 3; count++) await null
}

/** Returns whether there is text between the two places. */
export function select(editor: PlateEditor, { from, to }: Omit<Edit, 'kind'>): boolean {
  const places = placesIn(editor)
  const [anchor, focus] = [from, to].toSorted().map((at) => places[Math.floor(at * places.length)])
  if (anchor && focus) editor.tf.select({ anchor, focus })
  return editor.api.isExpanded()
}

/** The places of the caret that are there without suggestions too. */
function placesIn(editor: PlateEditor): Point[] {
  const places: Point[] = []
  /** Of a line whose end is removed, and which goes on in the next one. */
  let open: Point[] = []
  for (const [index, block] of editor.children.entries()) {
    const own = blockSuggestion(block)
    const isRemoved = own?.type === 'remove'
    if (isRemoved && !own.isLineBreak) continue
    const start = editor.api.start([index])
    if (open.length === 0 && start) open.push(start)
    for (const [text, path] of NodeApi.texts(block)) {
      if (isRemovedInline(text)) continue
      for (let offset = 1; offset <= text.text.length; offset++) open.push({ path: [index, ...path], offset })
    }
    if (isRemoved) continue
    places.push(...open)
    open = []
  }
  // An empty line without an end is none.
  return open.length > 1 ? [...places, ...open] : places
}
