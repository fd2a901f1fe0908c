import type { Point, SlateEditor } from 'platejs'
import { findFirstHit } from '../../../markdown/text/findFirstHit.ts'
import { unfold } from '../../document/toggles.ts'
import { joinedText, rangeOf } from '../../marks/comments/joinedText.ts'
import { unparsedTexts } from '../longNotes/UnparsedText.ts'
import { visibleRange } from './visibleRange.ts'
import { findWrittenPlace } from './writtenPlaces.ts'

/** The words by which people found a note, and when. */
export interface SearchedWords {
  words: string
  time: number
}

/** Where a text opens: where people wrote last, else at its start or end, or at the words that they have searched for since. */
export type Beginning = 'written-or-start' | 'written-or-end' | SearchedWords

/** Puts the caret there before the editor mounts. */
export function placeCaret(editor: SlateEditor, noteId: string, beginning: Beginning) {
  const after = typeof beginning === 'object' ? beginning.time : 0
  const place = findWrittenPlace(editor, noteId, after) ?? findPlace(editor, beginning)
  if (!place) return
  unfold(editor, place.path)
  editor.tf.select(place)
}

function findPlace(editor: SlateEditor, beginning: Beginning) {
  if (typeof beginning === 'object') return findWords(editor, beginning.words)
  const range = visibleRange(editor)
  return beginning === 'written-or-end' ? range?.focus : range?.anchor
}

function findWords(editor: SlateEditor, words: string) {
  unparsedTexts.get(editor)?.parseAll()
  const joined = joinedText(editor, ' ')
  const [start, end] = findFirstHit(joined.text, words) ?? []
  const hit = start === undefined || end === undefined ? undefined : rangeOf(editor, { start, end }, joined)
  const [, path] = (hit && editor.api.block({ at: hit.focus })) ?? []
  if (!hit || !path) return undefined
  // Behind the words of a title, what people add would stand in its middle. The end of a long paragraph may be out of view.
  return editor.api.string(path).length < fewLines ? editor.api.end(path) : endOfWord(editor, hit.focus)
}

/** In characters. */
const fewLines = 300

const segmenter = new Intl.Segmenter(undefined, { granularity: 'word' })

/** People search for the beginning of a word, and what they add would stand in its middle. */
function endOfWord(editor: SlateEditor, { path, offset }: Point): Point {
  const word = segmenter.segment(editor.api.string(path)).containing(offset - 1)
  return { path, offset: word ? word.index + word.segment.length : offset }
}
