import { notifyManager } from '@tanstack/react-query'
import { observable } from 'mobx'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { rebaseTicks } from '../../markdown/tasks/rebaseTicks.ts'
import { changeNote, editText } from '../../transport/notes/noteChanges.ts'

type TextOfNote = Pick<LegacyNote, 'id' | 'content'>

/** Optimistic texts by note id, until ticked tasks are saved. They outlive the cards, which may unmount meanwhile. */
const texts = observable.map<string, string>()

/** By note id, the text before and after each tick that was made while the note was being saved. */
const queued = new Map<string, [before: string, ticked: string][]>()

/** The text of a note, including unsaved ticks. */
export const currentText = ({ id, content }: TextOfNote) => texts.get(id) ?? content

/** Shows ticked tasks optimistically and saves them. Ticks made meanwhile are sent together in one more request. */
export async function changeTicks(note: TextOfNote, ticked: string) {
  const { id } = note
  const before = currentText(note)
  texts.set(id, ticked)
  const others = queued.get(id)
  if (others) return void others.push([before, ticked])

  let next = [[before, ticked] as const]
  while (next.length > 0) {
    const ticks = next
    queued.set(id, [])
    const saved = await changeNote(editText, {
      id,
      edit: ({ content }) =>
        ticks.reduce((now, [before, ticked]) => rebaseTicks(before, ticked, now), content),
    }).catch(() => undefined)
    next = (saved && queued.get(id)) || []
  }
  queued.delete(id)
  // The query cache notifies cards asynchronously: without this wait, the tick would disappear for a moment.
  await new Promise<void>((resolve) => notifyManager.schedule(resolve))
  if (!queued.has(id)) texts.delete(id)
}
