import '../marketplace.css'
import './detail.css'
import { useEffect } from 'react'
import { markFirstScreenShown } from '../../platform/idleTime.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { useMarketplaceDetail } from '../marketplaceQueries.ts'
import { AppListing } from './AppListing.tsx'
import { BackLink } from './BackLink.tsx'

/** What people read about an App, and where they install, update and manage it. */
export function AppDetailPage({ appId }: { appId: string }) {
  const { t, language } = useTranslation()
  const { data: detail, isPending } = useMarketplaceDetail(appId, language)
  // This page has no feed, which would signal the first screen.
  useEffect(() => {
    if (!isPending) markFirstScreenShown()
  }, [isPending])

  if (isPending) return <LoadingIcon size={24} className="h-full w-full" />
  if (!detail) {
    return (
      <div className="marketplace-notice">
        <h1>{t('marketplace-not-found')}</h1>
        <BackLink />
      </div>
    )
  }
  return (
    <ScrollArea className="h-full" fixMobileTopBar>
      {/* Another App begins with its own choices. */}
      <AppListing key={appId} detail={detail} />
    </ScrollArea>
  )
}
