import { useLocation, useParams, useSearchParams } from 'react-router'
import { useAppContributions } from '../../stores/frame/appContributions.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { findContribution } from '../contributions/contributionRoutes.ts'
import { SidebarCustomView } from '../customView/SidebarCustomView.tsx'
import { AppFailure } from './AppFailure.tsx'
import { AppUnavailable } from './AppUnavailable.tsx'
import { RemoteAppView } from './RemoteAppView.tsx'

/** The page of an App's entry in the sidebar. */
export function AppHostPage() {
  const params = useParams()
  const [query] = useSearchParams()
  const launchEntityId = query.get('entityId') ?? undefined
  const { key } = useLocation()
  // Restarts the App if the same record is opened again. Otherwise it would stay on its current page.
  const visit = query.size > 0 ? key : ''
  const { data: contributions, isFetching } = useAppContributions('sidebar')
  if (!contributions && isFetching) return <LoadingIcon size={24} className="h-full w-full" />
  if (!contributions) return <AppFailure />
  const contribution = findContribution(contributions, params)
  if (contribution && !contribution.enabled) return <AppUnavailable item={contribution} />
  // Each App starts anew: a late message of the last one must not get the data of the next.
  const run = `${contribution?.key} ${visit}`
  if (contribution?.viewId) {
    return (
      <SidebarCustomView
        key={run}
        item={contribution}
        launchIntent={query.get('intent') ?? undefined}
        launchEntityId={launchEntityId}
      />
    )
  }
  return (
    <RemoteAppView
      key={run}
      // If the entry doesn't exist, the service returns the reason.
      contributionKey={contribution?.key ?? ''}
      releaseId={contribution?.releaseId}
      titleKey={contribution?.titleKey}
      launchEntityId={launchEntityId}
    />
  )
}
