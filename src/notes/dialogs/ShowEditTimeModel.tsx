import { toJS } from 'mobx'
import { DialogStore } from '../../stores/DialogStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { translations } from '../../texts/translations.ts'
import { onDemand } from '../../ui/onDemand.tsx'

export const NoteEditTimeDialog = onDemand(
  async () => (await import('./NoteEditTimeDialog.tsx')).NoteEditTimeDialog,
)

/** Opens a dialog to edit the times of a note, or the deadline of a to-do. */
export const ShowEditTimeModel = (
  deadlineMode = false,
  note = toJS(RootStore.Get(QuenzoStore).curSelectedNote),
) =>
  DialogStore.show({
    size: 'sm',
    title: translations.t(deadlineMode ? 'set-deadline' : 'edit-time'),
    onlyContent: true,
    isDismissable: false,
    showOnlyContentCloseButton: true,
    content: note && <NoteEditTimeDialog deadlineMode={deadlineMode} note={note} />,
  })
