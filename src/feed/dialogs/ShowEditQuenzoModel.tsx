import type { InitialData } from '../../editor/composer/QuenzoEditorProps.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { type DialogSize, DialogStore } from '../../stores/DialogStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { translations } from '../../texts/translations.ts'
import { NoteEditorDialog } from './NoteEditorDialog.tsx'

/** Opens a dialog to write a new note, or to edit the selected one. */
export function ShowEditQuenzoModel(
  size: DialogSize = '2xl',
  mode: 'create' | 'edit' = 'edit',
  initialData?: InitialData,
  autoFocus = false,
) {
  const dialog = RootStore.Get(DialogStore)
  const closeEditor = (instant = false) => {
    dialog.close(instant)
    RootStore.Get(QuenzoStore).isCreateMode = false
  }
  DialogStore.show({
    size,
    title: translations.t(mode === 'create' ? 'new-note' : 'edit'),
    onlyContent: true,
    instantEnter: true,
    isDismissable: true,
    // While the last dialog is on its way out, React would go on with that one's note.
    content: <NoteEditorDialog key={randomUuid()} {...{ mode, initialData, autoFocus, closeEditor }} />,
  })
}
