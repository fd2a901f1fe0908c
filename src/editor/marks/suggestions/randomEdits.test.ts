import { NodeApi, type Point } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { random } from '../../markdown/roundTrip/random.ts'
import { openNote, pressKeys, storedNote } from '../../testNote.ts'
import { decideSuggestions } from './recordSuggestions.ts'
import { SuggestionPlugin } from './SuggestionPlugin.ts'
import { blockSuggestion, isRemovedInline } from './suggestionData.ts'

type Act = (editor: PlateEditor) => void

const notes = [
  'one two\n\nthree four\n\nfive',
  '# head\n\nbody text\n\n- item a\n- item b',
  'a **bold** c\n\n> quote it\n\nend',
]
const pasted = ['P', 'Q'].map((text) => ({ type: 'p', children: [{ text }] }))

/** The places of the caret that are there without the mode too. */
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

function randomActs(next: () => number): Act[] {
  const select = (editor: PlateEditor, from: number, to: number) => {
    const places = placesIn(editor)
    const [anchor, focus] = [from, to].toSorted().map((at) => places[Math.floor(at * places.length)])
    if (anchor && focus) editor.tf.select({ anchor, focus })
  }
  return Array.from({ length: 8 }).flatMap(() => {
    const [kind, from, to] = [Math.floor(next() * 8), next(), next()]
    const acts: (Act | Act[])[] = [
      (editor) => editor.tf.insertText('X'),
      (editor) => editor.tf.deleteBackward('character'),
      (editor) => editor.tf.deleteForward('character'),
      (editor) => editor.tf.insertBreak(),
      (editor) => editor.tf.insertFragment(pasted),
      (editor) => select(editor, from, from),
      (editor) => {
        select(editor, from, to)
        if (editor.api.isExpanded()) editor.tf.deleteFragment()
      },
      [
        (editor) => {
          select(editor, from, to)
          if (editor.api.isExpanded()) pressKeys(editor, 'mod+b')
        },
        (editor) => editor.tf.collapse({ edge: 'end' }),
      ],
    ]
    return acts[kind] ?? []
  })
}

async function perform(note: string, acts: Act[], isSuggesting: boolean) {
  const editor = openNote(note)
  await null
  editor.setOption(SuggestionPlugin, 'isSuggesting', isSuggesting)
  for (const act of acts) {
    act(editor)
    // The editor renders, as it does between two keys.
    for (let count = 0; count < 3; count++) await null
  }
  return editor
}

/** The lines of a note without its marks. The kind of a line changes at once. */
const linesOf = (editor: PlateEditor) =>
  storedNote(editor)
    .replace(/\u200B|&#x20;|\*\*|^ *[->#] |<!-- -->/gm, '')
    .replace(/\s*\n\s*/g, '\n')
    .trim()

const count = Number(import.meta.env.VITE_SEEDS ?? 20)

test.each(Array.from({ length: count }, (_, seed) => seed))(
  'no word is lost by random suggestions (seed %i)',
  async (seed) => {
    const next = random(seed)
    const note = notes[seed % notes.length] ?? ''
    const acts = randomActs(next)
    const edited = linesOf(await perform(note, acts, false))
    const editor = await perform(note, acts, true)
    expect(linesOf(editor), 'as it is sent').toBe(edited)
    decideSuggestions(editor, () => 'reject')
    expect(linesOf(editor), 'rejected').toBe(linesOf(openNote(note)))
    const undone = await perform(note, acts, true)
    while (undone.history.undos.length > 0) undone.tf.undo()
    expect(linesOf(undone), 'undone').toBe(linesOf(openNote(note)))
  },
)
