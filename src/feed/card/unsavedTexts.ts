import { notifyManager } from '@tanstack/react-query'
import { observable } from 'mobx'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { carryTicks } from '../../markdown/tasks/carryTicks.ts'
import { saveChange } from './saveChange.ts'

type TextOfNote = Pick<LegacyNote, 'id' | 'content'>

/** What people ticked in a card and the service does not have yet, by the notes' ids. Cards come and go meanwhile. */
const texts = observable.map<string, string>()

/** What was ticked while a note was being saved: its text before and after each tick. */
const waiting = new Map<string, [before: string, ticked: string][]>()

/** A note's text as its reader left it. */
export const currentText = ({ id, content }: TextOfNote) => texts.get(id) ?? content

/** Shows a text with other ticks at once, and sets them in the note. Those that come meanwhile go out together. */
export async function changeTicks(note: TextOfNote, ticked: string) {
  const { id } = note
  const before = currentText(note)
  texts.set(id, ticked)
  const others = waiting.get(id)
  if (others) return void others.push([before, ticked])

  let next = [[before, ticked] as const]
  while (next.length > 0) {
    const ticks = next
    waiting.set(id, [])
    const saved = await saveChange({
      id,
      editContent: (content) =>
        ticks.reduce((now, [before, ticked]) => carryTicks(before, ticked, now), content),
      refresh: false,
      showToast: false,
    })
    next = (saved && waiting.get(id)) || []
  }
  waiting.delete(id)
  // Cards hear of the saved text through the cache's queue. Dropped before that, the tick would go off for a moment.
  await new Promise<void>((resolve) => notifyManager.schedule(resolve))
  if (!waiting.has(id)) texts.delete(id)
}
