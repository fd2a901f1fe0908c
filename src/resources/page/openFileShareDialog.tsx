import type { Attachment } from '../../contracts/files/resource.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { translations } from '../../texts/translations.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const ResourceShareDialog = onDemand(
  async () => (await import('../../publishing/files/ResourceShareDialog.tsx')).ResourceShareDialog,
)

export const openFileShareDialog = (item: Attachment) =>
  DialogStore.show({
    size: 'md',
    title: translations.t('share'),
    content: <ResourceShareDialog item={item} />,
  })
