import { observable } from 'mobx'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'

/** Optimistic texts by note id, until ticked tasks are saved. They outlive the cards, which may unmount meanwhile. */
export const unsavedTexts = observable.map<string, string>()

/** The text of a note, including unsaved ticks. */
export const currentText = ({ id, content }: Pick<LegacyNote, 'id' | 'content'>) =>
  unsavedTexts.get(id) ?? content
