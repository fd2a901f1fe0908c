import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { idleTime } from '../../platform/idleTime.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { NoteEditTimeDialog } from '../dialogs/ShowEditTimeModel.tsx'
import { closeNoteMenu, noteMenu } from './noteMenu.ts'

const QuenzoRightClickMenu = onDemand(
  async () => (await import('./QuenzoRightClickMenu.tsx')).QuenzoRightClickMenu,
)

/** Loads the menu of all cards, and a dialog that people often open from it. */
export const NoteMenuHost = observer(function NoteMenuHost() {
  useEffect(() => void idleTime().then(NoteEditTimeDialog.whenLoaded), [])
  return <QuenzoRightClickMenu isOpen={noteMenu.get().isOpen} onOpenChange={closeNoteMenu} />
})
