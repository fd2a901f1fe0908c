import { useParams } from 'react-router'
import { AppDetailPage } from './detail/AppDetailPage.tsx'
import { AppsPage } from './list/AppsPage.tsx'

/** The list of Apps, or the page of the one that the address names. */
export function MarketplacePage() {
  const { appId } = useParams()
  return appId ? <AppDetailPage appId={appId} /> : <AppsPage />
}
