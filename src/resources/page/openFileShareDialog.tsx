import type { Attachment } from '../../contracts/files/resource.ts'
import { ResourceShareDialog } from '../../screens/dialogs.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { translations } from '../../texts/translations.ts'

export const openFileShareDialog = (item: Attachment) =>
  DialogStore.show({
    size: 'md',
    title: translations.t('share'),
    content: <ResourceShareDialog item={item} />,
  })
