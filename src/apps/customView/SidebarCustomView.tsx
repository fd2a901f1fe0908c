import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { AppFailure } from '../page/AppFailure.tsx'
import { useAppTitle } from '../page/useAppTitle.ts'
import { HostedView } from './host/HostedView.tsx'
import type { LoadedCustomView } from './host/LoadedCustomView.ts'
import type { ViewItem } from './host/loadCustomView.ts'
import { useCustomView } from './host/useCustomView.ts'
import { useDataClient } from './host/useDataClient.ts'

interface SidebarCustomViewProps {
  item: ViewItem
  /** Set for a view under development. */
  loaded?: LoadedCustomView
  /** Overrides the entry's title. */
  title?: string
  /** The purpose of opening the view, as defined by the App. */
  launchIntent?: string
  /** The record to show first. */
  launchEntityId?: string
}

/** The page of an App with its own HTML view. */
export function SidebarCustomView({
  item,
  loaded,
  title,
  launchIntent,
  launchEntityId,
}: SidebarCustomViewProps) {
  const { t } = useTranslation()
  const { view, restartReason, retry, stop } = useCustomView(item, loaded, {
    launchIntent,
    launchEntityId,
  })
  const client = useDataClient(item, loaded)
  const shownTitle = (view.status === 'ready' && view.title) || title || ''
  useAppTitle(shownTitle)

  if (view.status === 'loading') return <LoadingIcon size={24} className="h-full w-full" />
  if (view.status !== 'ready') {
    const text = view.status === 'error' ? 'Unable to load plugin UI.' : t('app-overloads-page')
    return <AppFailure text={text} onRetry={retry} />
  }
  return (
    <div className="view-page">
      <HostedView
        key={view.source}
        item={item}
        loaded={loaded}
        client={client}
        view={view}
        title={shownTitle}
        onOverload={stop}
        restartReason={restartReason}
        onRestart={retry}
      />
    </div>
  )
}
