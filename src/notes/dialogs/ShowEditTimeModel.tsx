import { DialogStore } from '../../stores/DialogStore.ts'
import { translations } from '../../texts/translations.ts'
import { onDemand } from '../../ui/onDemand.tsx'

export const NoteEditTimeDialog = onDemand(
  async () => (await import('./NoteEditTimeDialog.tsx')).NoteEditTimeDialog,
)

/** Opens a dialog to edit the times of the selected note, or the deadline of a to-do. */
export const ShowEditTimeModel = (deadlineMode = false) =>
  DialogStore.show({
    size: 'sm',
    title: translations.t(deadlineMode ? 'set-deadline' : 'edit-time'),
    onlyContent: true,
    isDismissable: false,
    showOnlyContentCloseButton: true,
    content: <NoteEditTimeDialog deadlineMode={deadlineMode} />,
  })
