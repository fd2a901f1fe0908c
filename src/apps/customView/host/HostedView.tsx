import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { usePageNavigate } from '../../../ui/controls/back/usePageNavigate.ts'
import { findToolbarView, useToolbarApps } from '../../windows/toolbarViews.ts'
import type { HostDataClient } from '../data/createHostDataClient.ts'
import type { CustomViewMessage, MessageOf } from '../messages/customViewMessage.ts'
import { createAnswering, isViewRequest } from './answerViewRequest.ts'
import { HostWidgets } from './HostWidgets.tsx'
import { changeWidgets, type HostWidgetList } from './hostWidgetList.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'
import type { OpenedView, ViewItem } from './loadCustomView.ts'
import { postToView } from './postToView.ts'
import { linkRequest, useOpenRequest } from './useOpenRequest.tsx'
import { ViewBar } from './ViewBar.tsx'
import { ViewFrame } from './ViewFrame.tsx'

/** What a view says to the window around it. */
export type WindowMessage = MessageOf<'ready' | 'minimize' | 'expand' | 'close' | 'state'>

const windowActions: readonly string[] = ['ready', 'minimize', 'expand', 'close', 'state']

const isForWindow = (message: CustomViewMessage): message is WindowMessage =>
  windowActions.includes(message.action)

interface HostedViewProps {
  item: ViewItem
  loaded?: LoadedCustomView
  client?: HostDataClient
  view: OpenedView
  /** The App's name, for its notifications. */
  title: string
  /** Names the frame, unless the title does. */
  label?: string
  onOverload: () => void
  /** Opens the release that the App has got since the view was opened. */
  onRestart?: () => void
  /** The view has a window of the system, in which no other page can open. */
  isAlone?: boolean
  /** Given by windows. */
  mode?: 'minimized' | 'expanded'
  onWindowMessage?: (message: WindowMessage) => void
}

/**
 * A view with all that it can ask of its host, on a page of its own or in a window. Mount a new one for each document: a
 * view starts over with it, and so does all that belongs to it.
 */
export function HostedView({
  item: { appId, viewId },
  loaded,
  client,
  view,
  title,
  label = title,
  onOverload,
  onRestart,
  isAlone = false,
  mode,
  onWindowMessage,
}: HostedViewProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  const [answer] = useState(createAnswering)
  const [widgets, setWidgets] = useState<HostWidgetList>(new Map())
  const navigate = usePageNavigate()
  const queries = useQueryClient()
  const apps = useApi().appContribution.pathFilter()

  const { contributions, running } = useToolbarApps()
  const isInToolbar = (id: string) => findToolbarView(id, contributions, running) !== undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: the view asks itself what has changed
  useEffect(() => {
    postToView(frame, viewId, { action: 'apps-changed' })
  }, [viewId, contributions, running])

  const reportMode = () => mode && postToView(frame, viewId, { action: 'mode', mode })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a view hears of its mode when that changes
  useEffect(() => void reportMode(), [mode])

  const { t } = useTranslation()
  const opening = useOpenRequest(title)
  function openApp(id: string) {
    if (isInToolbar(id)) {
      window.dispatchEvent(new CustomEvent('quenzo:open-toolbar-app', { detail: { appId: id } }))
    } else void navigate(`/apps/${encodeURIComponent(id)}`)
  }

  async function receive(message: CustomViewMessage) {
    if (message.action === 'ready') reportMode()
    if (isForWindow(message)) onWindowMessage?.(message)
    if (message.action === 'host-widget') setWidgets((current) => changeWidgets(current, message))
    if (message.action === 'open-external') opening.ask(linkRequest(message.url))
    if (message.action === 'app-open' && (isInToolbar(message.appId) || !isAlone)) {
      opening.ask({ address: message.appId, open: () => openApp(message.appId) })
    }
    if (!isViewRequest(message)) return
    const { requestId } = message
    const reply = await answer(message, {
      appId,
      title,
      capabilities: view.capabilities,
      client,
      loaded,
      isInToolbar,
      onChunk: (value) => postToView(frame, viewId, { action: 'ai-chunk', requestId, value }),
    })
    postToView(frame, viewId, reply)
    // The App has another release, or is gone: the list of Apps says which.
    if (reply.error === 'AUTHORIZATION_CHANGED') void queries.invalidateQueries(apps)
  }

  return (
    <ViewFrame
      frame={frame}
      viewId={viewId}
      title={label}
      source={view.source}
      // Only what people have opened beside their page may begin to play by itself.
      canAutoplay={mode !== undefined}
      isMinimized={mode === 'minimized'}
      onMessage={receive}
      onOverload={onOverload}
      bars={
        <>
          {onRestart && <ViewBar text={t('app-was-updated')} action={t('restart')} onAction={onRestart} />}
          {opening.bar}
        </>
      }
    >
      <HostWidgets widgets={widgets} findView={(id) => findToolbarView(id, contributions, running)} />
    </ViewFrame>
  )
}
