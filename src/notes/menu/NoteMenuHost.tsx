import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { idleTime } from '../../platform/idleTime.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { SelectedNoteEditor } from '../dialogs/ShowEditQuenzoModel.tsx'
import { NoteEditTimeDialog } from '../dialogs/ShowEditTimeModel.tsx'
import { closeNoteMenu, noteMenu } from './noteMenu.ts'

const QuenzoRightClickMenu = onDemand(
  async () => (await import('./QuenzoRightClickMenu.tsx')).QuenzoRightClickMenu,
)

/** Loads the menu of all cards, and the dialogs that people often open from them. */
export const NoteMenuHost = observer(function NoteMenuHost() {
  useEffect(() => {
    void idleTime().then(() =>
      Promise.all([SelectedNoteEditor.whenLoaded(), NoteEditTimeDialog.whenLoaded()]),
    )
  }, [])
  return <QuenzoRightClickMenu isOpen={noteMenu.get().isOpen} onOpenChange={closeNoteMenu} />
})
