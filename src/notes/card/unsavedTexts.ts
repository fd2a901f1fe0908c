import { notifyManager } from '@tanstack/react-query'
import { observable } from 'mobx'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { rebaseTicks } from '../../markdown/tasks/rebaseTicks.ts'
import { changeNote, editText } from '../../transport/notes/noteChanges.ts'

type TextOfNote = Pick<LegacyNote, 'id' | 'content'>

/** Optimistic texts by note id, until ticked tasks are saved. They outlive the cards, which may unmount meanwhile. */
const texts = observable.map<string, string>()

/** By note id, ticks whose request has not read the note yet: the text before and after each. */
const waiting = new Map<string, [before: string, ticked: string][]>()

/** The text of a note, including unsaved ticks. */
export const currentText = ({ id, content }: TextOfNote) => texts.get(id) ?? content

/**
 * Shows ticked tasks optimistically and saves them. Each request takes along what is ticked until it has read the note, and
 * has its turn from the first tick on: a text that is saved next must find all of them.
 */
export async function changeTicks(note: TextOfNote, ticked: string) {
  const { id } = note
  const before = currentText(note)
  texts.set(id, ticked)
  const others = waiting.get(id)
  if (others) return void others.push([before, ticked])

  const ticks: [string, string][] = [[before, ticked]]
  waiting.set(id, ticks)
  await changeNote(editText, {
    id,
    edit({ content }) {
      waiting.delete(id)
      return ticks.reduce((now, [before, ticked]) => rebaseTicks(before, ticked, now), content)
    },
  }).catch(() => {
    if (waiting.get(id) === ticks) waiting.delete(id)
  })
  // The query cache notifies cards asynchronously: without this wait, the tick would disappear for a moment.
  await new Promise<void>((resolve) => notifyManager.schedule(resolve))
  if (texts.get(id) === ticks.at(-1)?.[1]) texts.delete(id)
}
