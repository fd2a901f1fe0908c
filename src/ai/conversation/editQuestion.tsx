import { DialogStore } from '../../stores/DialogStore.ts'
import { translations } from '../../texts/translations.ts'
import { onDemand } from '../../ui/onDemand.tsx'

// On demand: shared conversations can't be edited.
const EditMessageDialog = onDemand(async () => (await import('./EditMessageDialog.tsx')).EditMessageDialog)

/** Opens a dialog to edit a question and send it again. */
export const editQuestion = (id: string, content: string) =>
  DialogStore.show({
    size: '2xl',
    title: translations.t('edit-message'),
    content: <EditMessageDialog id={id} initialContent={content} />,
  })
