import { useQuery, useQueryClient } from '@tanstack/react-query'
import type { Attachment } from '../../contracts/files/resource.ts'
import type { FileLink } from '../../contracts/publishing/publicShare.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { useIsCurrent } from '../../transport/useIsCurrent.ts'
import { withReason } from '../../transport/withReason.ts'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { LinkForm } from '../share/LinkForm.tsx'
import { type LinkSettings, type StoredLink, shareUrlOf } from '../share/linkSettings.ts'
import { useShareResource } from './useShareResource.ts'

interface ResourceShareDialogProps {
  item: Pick<Attachment, 'id' | 'name'>
}

/** Creates, changes and revokes the share link of a file. */
export function ResourceShareDialog({ item: { id, name } }: ResourceShareDialogProps) {
  const link = useQuery({ ...useLatestLink(id), refetchOnMount: 'always', retry: false })
  const isCurrent = useIsCurrent(link)
  return (
    <>
      <p className="shared-item">
        <Icon icon="tabler:file" width={20} />
        <bdi>{name}</bdi>
      </p>
      {link.data !== undefined && isCurrent ? (
        <FileLinkForm id={id} link={link.data} />
      ) : link.isFetching ? (
        <LoadingIcon size={28} className="my-12 w-full" />
      ) : (
        // Without its settings, the form would look as if nobody could open the file.
        <LoadFailure onRetry={link.refetch} />
      )}
    </>
  )
}

const useLatestLink = (id: string) => useApi().resourceShare.detail.queryOptions({ id }, { staleTime: 0 })

function FileLinkForm({ id, link }: { id: string; link: FileLink | null }) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const latest = useLatestLink(id)
  const { mutateAsync } = useShareResource()

  const send = (change: Parameters<typeof mutateAsync>[0]) =>
    mutateAsync(change).catch((error) => {
      RootStore.Get(ToastPlugin).error(withReason(t('operation-failed'), error))
      return undefined
    })
  async function share({ expiry, password = '' }: LinkSettings) {
    const shared = await send({ id, isCancel: false, password, expireAt: expiry ?? null })
    return shared?.shareEncryptedUrl ? urlOf(shared.shareEncryptedUrl) : undefined
  }

  return (
    <LinkForm
      initial={linkOf(link)}
      read={async () => linkOf(await client.fetchQuery(latest))}
      onShare={share}
      onWithdraw={async () => Boolean(await send({ id, isCancel: true }))}
    />
  )
}

const linkOf = (link: FileLink | null): StoredLink => ({
  url: link ? urlOf(link.shareEncryptedUrl) : undefined,
  settings: {
    expiry: link?.shareExpiryDate ? new Date(link.shareExpiryDate) : undefined,
    password: link?.sharePassword ?? undefined,
  },
})

const urlOf = (token: string) => shareUrlOf(`file/${token}`)
