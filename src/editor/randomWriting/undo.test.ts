/*
 * Applies random edits to a note in an editor that is not rendered, then undoes and redoes all of
 * them. After undo the stored note has to equal the one it began with, and after redo the one the
 * edits led to. After each single undo or redo, no open comment may have lost its place while its
 * words are still there. A failing list of edits is shortened before it is reported.
 */
import { NodeApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { discardAnswer } from '../ai/answer/waitingAnswer.ts'
import { emptyBody } from '../marks/comments/commentBody.ts'
import { DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import { decideSuggestions } from '../marks/suggestions/recordSuggestions.ts'
import { SuggestionPlugin } from '../marks/suggestions/SuggestionPlugin.ts'
import { openNote, storedNote } from '../testNote.ts'
import {
  addComment,
  isAnchored,
  removeDraft,
  resolveThread,
  setDraft,
} from '../writing/commenting/threadOperations.ts'
import { type AiStep, askAi } from './askAi.ts'
import {
  type Edit,
  type EditKinds,
  edit,
  notes,
  randomEdits,
  rendered,
  select,
  textEdits,
} from './randomEdits.ts'
import { shorten } from './shorten.ts'

const ai = (step: AiStep) => (editor: PlateEditor) => askAi(editor, step)

/**
 * The callback gives the same answer for whichever suggestion it is asked about.
 */
const decide = (decision: 'accept' | 'reject') => (editor: PlateEditor) =>
  decideSuggestions(editor, () => decision)

/**
 * randomEdits picks by position among these names, so a kind that is added, removed or moved
 * changes what a seed does.
 */
const kinds: EditKinds = {
  ...textEdits,
  draft(editor, place) {
    if (select(editor, place)) setDraft(editor)
  },
  comment(editor, place) {
    if (!select(editor, place)) return
    setDraft(editor)
    // Between two lines are no words to comment on.
    return addComment(editor, emptyBody()).catch(() => {})
  },
  leaveDraft: removeDraft,
  // With three open threads, a `from` of 0.5 picks the second one. Without open threads nothing is
  // picked and nothing happens.
  resolve(editor, { from }) {
    const open = openThreads(editor)
    const thread = open[Math.floor(from * open.length)]
    return thread && resolveThread(editor, thread)
  },
  suggest: (editor, { from }) => editor.setOption(SuggestionPlugin, 'isSuggesting', from < 0.5),
  accept: decide('accept'),
  reject: decide('reject'),
  aiWrites: ai('write'),
  aiCorrects: ai('correct'),
  aiIsRight: ai('accept'),
  aiIsWrong: ai('discard'),
}

const openThreads = (editor: PlateEditor) =>
  editor.getOption(DiscussionPlugin, 'discussions').filter(({ isResolved }) => !isResolved)

const count = Number(import.meta.env.VITE_SEEDS ?? 20)

test.each(Array.from({ length: count }, (_, seed) => seed))(
  'undo and redo keep every word, whatever comments, suggestions and the AI have marked (seed %i)',
  async (seed) => {
    const note = notes[seed % notes.length] ?? ''
    const edits = randomEdits(seed, kinds, 16)
    // An exception becomes a fault of the kind `error`, so shorten can work on it as on the
    // others.
    const find = (some: Edit[]) => findFault(note, some).catch((error) => `error: ${error}`)
    const fault = await find(edits)
    expect(fault && { fault, note, shortest: await shorten(edits, fault, find) }).toBeUndefined()
  },
)

test('a comment that is given up while an answer of the AI waits moves no bold word in redo', async () => {
  const note = '| name | price |\n| --- | --- |\n| tea | five |\n| milk | two |\n\nafter the table'
  // Fixed places, so this order of edits is tried whatever the seeds are. `from` may be greater
  // than `to`, since select sorts them: the bold text goes from 0.793 to 0.891.
  const edits = [
    { kind: 'draft', from: 0.622, to: 0.898 },
    { kind: 'bold', from: 0.891, to: 0.793 },
    { kind: 'aiWrites', from: 0.9, to: 0.5 },
    { kind: 'leaveDraft', from: 0, to: 0 },
    { kind: 'write', from: 0, to: 0 },
  ]
  expect(await findFault(note, edits)).toBeUndefined()
})

/** Undoes and redoes everything. Returns what is not as before then, with its kind before the colon. */
async function findFault(note: string, edits: Edit[]): Promise<string | undefined> {
  const editor = await edit(note, edits, kinds)
  // Comes before `end` is read; otherwise redo would be compared with a note from before the
  // answer was given up.
  discardAnswer(editor)
  const end = storedNote(editor)
  // Undo comes first, since it fills the redos that the second round plays back. The first note is
  // opened and stored for the comparison, which allows for what storing alone changes in it.
  for (const [replay, expected] of [
    ['undo', storedNote(openNote(note))],
    ['redo', end],
  ] as const) {
    while (editor.history[`${replay}s`].length > 0) {
      editor.tf[replay]()
      await rendered()
      const lost = lostComment(editor)
      if (lost) return `comment after ${replay}: none on ${lost} in ${storedNote(editor)}`
    }
    if (storedNote(editor) !== expected) return `${replay}: ${storedNote(editor)}\ninstead of\n${expected}`
  }
  return undefined
}

/** The words of a comment that the note has, but without the comment. Some that are shorter were there before. */
function lostComment(editor: PlateEditor): string | undefined {
  const text = NodeApi.string(editor)
  return openThreads(editor)
    .filter(({ id }) => !isAnchored(editor, id))
    .map(({ documentContent = '' }) => documentContent)
    .find((words) => words.length > 3 && text.includes(words))
}
