import '../marketplace.css'
import './detail.css'
import { useEffect } from 'react'
import { markFirstScreenShown } from '../../platform/idleTime.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { useMarketplaceDetail } from '../marketplaceQueries.ts'
import { LoadFailure } from '../widgets/LoadFailure.tsx'
import { AppListing } from './AppListing.tsx'
import { BackLink } from './BackLink.tsx'

/** An App's page, with the buttons to install, update and manage it. */
export function AppDetailPage({ appId }: { appId: string }) {
  const { t, language } = useTranslation()
  const { data: detail, isPending, error, refetch } = useMarketplaceDetail(appId, language)
  // On pages with notes, the feed does this.
  useEffect(() => {
    if (!isPending) markFirstScreenShown()
  }, [isPending])

  if (isPending) return <LoadingIcon size={24} className="h-full w-full" />
  if (!detail) {
    // An id that no App could have is a bad request.
    const isMissing = ['NOT_FOUND', 'BAD_REQUEST'].includes(errorCode(error) ?? '')
    if (!isMissing) return <LoadFailure onRetry={() => void refetch()} />
    return (
      <div className="marketplace-notice">
        <h1>{t('marketplace-not-found')}</h1>
        <BackLink />
      </div>
    )
  }
  return (
    <ScrollArea className="h-full" fixMobileTopBar>
      {/* The key resets the state for another App. */}
      <AppListing key={appId} detail={detail} />
    </ScrollArea>
  )
}
