import { DialogStore } from '../../stores/DialogStore.ts'
import { onDemand } from '../../ui/controls/onDemand.tsx'

const NoteEditTimeDialog = onDemand(
  async () => (await import('./time/NoteEditTimeDialog.tsx')).NoteEditTimeDialog,
)

/** Opens a dialog for the times of the selected note, or for the deadline of a to-do. */
export const ShowEditTimeModel = (deadlineMode = false) =>
  DialogStore.show({
    size: 'sm',
    onlyContent: true,
    isDismissable: false,
    showOnlyContentCloseButton: true,
    content: <NoteEditTimeDialog deadlineMode={deadlineMode} />,
  })
