import './hub.css'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { markFirstScreenShown } from '../../platform/idleTime.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { useDebouncedValue } from '../../ui/useDebouncedValue.ts'
import { HubHeader } from './HubHeader.tsx'
import { HubNotes } from './HubNotes.tsx'
import { allSites, hubStore, ownSite } from './hubStore.ts'
import { ResponsiveTabs } from './ResponsiveTabs.tsx'
import { useFollowedSites } from './useFollowedSites.ts'
import { useHubNotes } from './useHubNotes.ts'

/** The public notes of this site, and of others that the user follows. */
export const HubPage = observer(function HubPage() {
  const { t } = useTranslation()
  const { data: sites = [] } = useFollowedSites()
  const { searchText, updateTicker } = RootStore.Get(QuenzoStore)
  const { forceBlog } = hubStore
  const tabs = [
    { key: ownSite, title: t('home-site'), icon: 'tabler:home' },
    ...(sites.length > 0 ? [{ key: allSites, title: t('recommand'), icon: 'tabler:stars' }] : []),
    ...sites.map(({ siteUrl, siteName, siteAvatar }) => ({
      key: siteUrl,
      title: siteName,
      icon: 'tabler:world',
      avatar: siteAvatar,
    })),
  ]
  // The selected site may have been unfollowed.
  const selectedTab = tabs.find(({ key }) => key === hubStore.selectedTab)?.key ?? ownSite
  const origins = selectedTab === allSites ? sites.map(({ siteUrl }) => siteUrl) : [selectedTab]
  const notes = useHubNotes(origins, useDebouncedValue(searchText, 1000))

  const { refetch, isLoading } = notes
  useEffect(() => {
    if (updateTicker > 0) void refetch({ cancelRefetch: false })
  }, [updateTicker, refetch])
  // This page has no feed, which would signal the first screen.
  useEffect(() => {
    if (!isLoading) markFirstScreenShown()
  }, [isLoading])

  const loadMore = () => void notes.fetchNextPage({ cancelRefetch: false })
  const canLoadMore = notes.hasNextPage && !notes.isFetching && !notes.isFetchNextPageError
  return (
    <ScrollArea className="h-full" fixMobileTopBar onBottom={canLoadMore ? loadMore : undefined}>
      <div className="hub-page">
        <HubHeader />
        <ResponsiveTabs
          items={tabs}
          selectedKey={selectedTab}
          onSelectionChange={(key) => hubStore.selectTab(key)}
        >
          <IconButton
            icon="tabler:arrows-maximize"
            tooltip="show-as-articles"
            classNames={{ base: 'hub-article-toggle' }}
            aria-pressed={forceBlog.value}
            onClick={() => forceBlog.save(!forceBlog.value)}
          />
          <HubNotes list={notes} forceBlog={forceBlog.value} />
        </ResponsiveTabs>
      </div>
    </ScrollArea>
  )
})
