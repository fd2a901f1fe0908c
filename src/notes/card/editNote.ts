import type { MouseEvent } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { DialogSize } from '../../stores/DialogStore.ts'
import { ShowEditQuenzoModel } from '../dialogs/ShowEditQuenzoModel.tsx'
import { selectNote } from '../menu/noteMenu.ts'

export function editNote(note: LegacyNote, size?: DialogSize) {
  selectNote(note)
  ShowEditQuenzoModel(size)
}

const controls = 'a, button, input, label, select, summary, audio, video, [role="button"], [role="slider"]'

/** Whether a double click on a note is meant for a control in it. */
export const isForControl = ({ target }: MouseEvent) =>
  !(target instanceof Element) || target.closest(controls) !== null
