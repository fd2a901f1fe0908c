import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { idleTime } from '../../platform/idleTime.ts'
import { keepTrying } from '../../platform/keepTrying.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { SelectedNoteEditor } from '../dialogs/ShowEditQuenzoModel.tsx'
import { NoteEditTimeDialog } from '../dialogs/ShowEditTimeModel.tsx'
import { closeNoteMenu, noteMenu } from './noteMenu.ts'

const QuenzoRightClickMenu = onDemand(
  async () => (await import('./QuenzoRightClickMenu.tsx')).QuenzoRightClickMenu,
)

const saveStoredTicks = () => import('../card/saveTicks.ts').then((ticks) => ticks.saveStoredTicks())

/** Loads the menu of all cards, and what people often do next: open its dialogs, and tick tasks. */
export const NoteMenuHost = observer(function NoteMenuHost() {
  useEffect(() => {
    void idleTime().then(() =>
      Promise.all([
        keepTrying(saveStoredTicks),
        SelectedNoteEditor.whenLoaded(),
        NoteEditTimeDialog.whenLoaded(),
      ]),
    )
  }, [])
  return <QuenzoRightClickMenu isOpen={noteMenu.get().isOpen} onOpenChange={closeNoteMenu} />
})
