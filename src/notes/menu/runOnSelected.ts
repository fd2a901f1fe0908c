import { toJS } from 'mobx'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { changeAndShow } from '../commands/changeAndShow.ts'
import type { NoteCommand } from '../commands/noteCommands.tsx'

/** Runs a command on the selected note. */
export function runOnSelected({ run }: Pick<NoteCommand, 'run'>) {
  const store = RootStore.Get(QuenzoStore)
  const change = changeAndShow((note) => {
    // Another note may have been selected meanwhile.
    if (store.curSelectedNote?.id === note.id) store.curSelectedNote = note
  })
  const selected = toJS(store.curSelectedNote)
  return selected && run([selected], change)
}
