import { DialogStore } from '../../stores/DialogStore.ts'
import { onDemand } from '../../ui/onDemand.tsx'

export const NoteEditTimeDialog = onDemand(
  async () => (await import('./NoteEditTimeDialog.tsx')).NoteEditTimeDialog,
)

/** Opens a dialog to edit the times of the selected note, or the deadline of a to-do. */
export const ShowEditTimeModel = (deadlineMode = false) =>
  DialogStore.show({
    size: 'sm',
    onlyContent: true,
    isDismissable: false,
    showOnlyContentCloseButton: true,
    content: <NoteEditTimeDialog deadlineMode={deadlineMode} />,
  })
