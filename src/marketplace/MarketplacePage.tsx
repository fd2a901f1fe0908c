import { useParams } from 'react-router'
import { AppDetailPage } from './detail/AppDetailPage.tsx'
import { AppsPage } from './list/AppsPage.tsx'

/** Shows the list of Apps, or the page of the App in the URL. */
export function MarketplacePage() {
  const { appId } = useParams()
  return appId ? <AppDetailPage appId={appId} /> : <AppsPage />
}
