import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useMemo, useRef, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { AppFailure } from '../page/AppFailure.tsx'
import { useAppTitle } from '../page/useAppTitle.ts'
import { createHostDataClient, type HostDataClient } from './data/createHostDataClient.ts'
import { answerViewRequest, isViewRequest } from './host/answerViewRequest.ts'
import { changeWidgets, HostWidgets } from './host/HostWidgets.tsx'
import type { LoadedCustomView } from './host/LoadedCustomView.ts'
import type { OpenedView, ViewItem } from './host/loadCustomView.ts'
import { useCustomView } from './host/useCustomView.ts'
import { ViewFrame } from './host/ViewFrame.tsx'
import type { CustomViewMessage } from './messages/customViewMessage.ts'

interface SidebarCustomViewProps {
  item: ViewItem
  /** Given for a view under development. */
  loaded?: LoadedCustomView
  /** Replaces the title that the App gives its entry. */
  title?: string
  /** What the view is opened for, in a word of the App's own. */
  launchIntent?: string
}

/** The page of an App that brings its own. */
export function SidebarCustomView({ item, loaded, title, launchIntent }: SidebarCustomViewProps) {
  const { t } = useTranslation()
  const { view, retry, stop } = useCustomView(item, loaded, launchIntent)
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
      <OpenView
        // A view starts over with each document, and so does all that belongs to it.
        key={view.source}
        item={item}
        loaded={loaded}
        client={client}
        view={view}
        title={shownTitle}
        onOverload={stop}
      />
    </div>
  )
}

/** The App's data, with a session that is there before the view asks for it. */
function useDataClient(item: ViewItem, loaded?: LoadedCustomView): HostDataClient | undefined {
  const client = useMemo(() => (loaded ? undefined : createHostDataClient(item)), [item, loaded])
  useEffect(() => {
    // The first request will report what is wrong.
    client?.prewarm().catch(() => undefined)
  }, [client])
  return client
}

interface OpenViewProps {
  item: ViewItem
  loaded?: LoadedCustomView
  client?: HostDataClient
  view: OpenedView
  title: string
  onOverload: () => void
}

function OpenView({ item, loaded, client, view, title, onOverload }: OpenViewProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  const [widgets, setWidgets] = useState<Parameters<typeof changeWidgets>[0]>(new Map())
  const { appId, viewId = '' } = item

  const reply = (answer: object) =>
    // The view has no origin to name. The frame's window is its only address.
    frame.current?.contentWindow?.postMessage(
      { source: 'quenzo-custom-ui-host', version: 1, viewId, ...answer },
      '*',
    )

  const queries = useQueryClient()
  const apps = useApi().appContribution.pathFilter()

  async function receive(message: CustomViewMessage) {
    if (message.action === 'host-widget') setWidgets((current) => changeWidgets(current, message))
    if (message.action === 'open-external') openExternal(message.url)
    if (!isViewRequest(message)) return
    const { requestId } = message
    const answer = await answerViewRequest(message, {
      appId,
      title,
      capabilities: view.capabilities,
      client,
      loaded,
      onChunk: (value) => reply({ action: 'ai-chunk', requestId, value }),
    })
    reply(answer)
    // The App has another release, or is gone: the list of Apps says which.
    if (answer.error === 'AUTHORIZATION_CHANGED') void queries.invalidateQueries(apps)
  }

  return (
    <ViewFrame
      frame={frame}
      viewId={viewId}
      title={title}
      source={view.source}
      onMessage={receive}
      onOverload={onOverload}
    >
      <HostWidgets widgets={widgets} />
    </ViewFrame>
  )
}

/** The view asks only after a press, but its own check is in its hands. */
function openExternal(url: string) {
  if (navigator.userActivation.isActive) window.open(url, '_blank', 'noopener,noreferrer')
}
