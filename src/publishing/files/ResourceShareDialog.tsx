import type { Attachment } from '../../contracts/files/resource.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { LinkForm } from '../share/LinkForm.tsx'
import { generateSharePassword, type LinkSettings, shareUrlOf } from '../share/linkSettings.ts'
import { useShareResource } from './useShareResource.ts'

interface ResourceShareDialogProps {
  item: Pick<Attachment, 'id' | 'name'>
}

/** Creates and revokes the share link of a file. */
export function ResourceShareDialog({ item: { id, name } }: ResourceShareDialogProps) {
  const { t } = useTranslation()
  const { mutateAsync } = useShareResource()

  const send = (change: Parameters<typeof mutateAsync>[0]) =>
    mutateAsync(change).catch(() => {
      RootStore.Get(ToastPlugin).error(t('operation-failed'))
      return undefined
    })
  async function share({ expiry, hasPassword, password }: LinkSettings) {
    const shared = await send({
      id,
      isCancel: false,
      password: hasPassword ? password : '',
      expireAt: expiry ?? null,
    })
    return shared?.shareEncryptedUrl ? shareUrlOf(`file/${shared.shareEncryptedUrl}`) : undefined
  }
  async function withdraw() {
    if (await send({ id, isCancel: true })) DialogStore.close()
  }

  return (
    <>
      <p className="shared-item">
        <Icon icon="tabler:file" width={20} />
        <span>{name}</span>
      </p>
      <LinkForm
        initialSettings={{ expiry: undefined, hasPassword: false, password: generateSharePassword() }}
        onShare={share}
        onWithdraw={withdraw}
      />
    </>
  )
}
