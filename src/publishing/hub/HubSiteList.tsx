import { useState } from 'react'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { NoSites } from './FollowedSiteList.tsx'
import { HubSiteRow } from './HubSiteRow.tsx'
import { hasSiteList, useHubSites } from './hubRegistry.ts'
import { useFollowSite } from './useFollowedSites.ts'

/** Follows a site by URL or from the registry. */
export function HubSiteList() {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [siteUrl, setSiteUrl] = useState('')
  const { mutate, isPending } = useFollowSite()
  const { data: sites, isFetching, isLoadingError, refetch } = useHubSites()
  const follow = (siteUrl: string) => mutate({ siteUrl }, { onSuccess: closeDialog })
  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        follow(siteUrl)
      }}
    >
      <div className="flex flex-wrap items-end justify-end gap-2">
        <TextField
          className="min-w-0 flex-[1_1_12rem]"
          label={t('site-url')}
          placeholder="https://notes.example"
          inputMode="url"
          value={siteUrl}
          onChange={({ target }) => setSiteUrl(target.value)}
        />
        <AsyncButton
          type="submit"
          variant="primary"
          isLoading={isPending}
          startContent={<Icon icon="tabler:user-plus" width={18} />}
        >
          {t('follow')}
        </AsyncButton>
        {hasSiteList && (
          <AsyncButton
            size="icon"
            aria-label={t('refresh')}
            isLoading={isFetching}
            startContent={<Icon icon="tabler:refresh" width={18} />}
            onClick={() => void refetch()}
          />
        )}
      </div>
      {isLoadingError && <LoadFailure onRetry={refetch} />}
      {sites?.length === 0 && <NoSites />}
      <ul className="hub-sites">
        {sites?.map(({ title, url, image = '', tags }) => (
          <HubSiteRow
            key={url}
            site={{ id: url, siteName: title, siteUrl: url, siteAvatar: image }}
            tags={tags}
            command="follow"
            onCommand={() => follow(url)}
          />
        ))}
      </ul>
    </form>
  )
}
