import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { keepTrying } from '../../../platform/keepTrying.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApi } from '../../../transport/api.tsx'
import { usePageNavigate } from '../../../ui/controls/back/usePageNavigate.ts'
import { fetchAppData } from '../../data/fetchAppData.ts'
import { findToolbarView, useToolbarApps } from '../../windows/toolbarViews.ts'
import { createHostDataClient, type HostDataClient } from '../data/createHostDataClient.ts'
import type { CustomViewMessage, MessageOf } from '../messages/customViewMessage.ts'
import { createAnswering, isViewRequest } from './answerViewRequest.ts'
import { HostWidgets } from './HostWidgets.tsx'
import { changeWidgets, type HostWidgetList } from './hostWidgetList.ts'
import { keyboardGuard } from './KeyboardGuard.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'
import type { OpenedView, ViewItem } from './loadCustomView.ts'
import { postToView } from './postToView.ts'
import { useHeldWidget } from './useHeldWidget.ts'
import { linkRequest, useOpenRequest } from './useOpenRequest.tsx'
import { ViewBar } from './ViewBar.tsx'
import { ViewFrame } from './ViewFrame.tsx'

/** Messages from a view to its window. */
export type WindowMessage = MessageOf<'ready' | 'minimize' | 'expand' | 'close' | 'state'>

const windowActions: readonly string[] = ['ready', 'minimize', 'expand', 'close', 'state']

const isForWindow = (message: CustomViewMessage): message is WindowMessage =>
  windowActions.includes(message.action)

const fetchOnceConnected: typeof fetch = (...request) => keepTrying(() => fetchAppData(...request))

interface HostedViewProps {
  item: ViewItem
  loaded?: LoadedCustomView
  client?: HostDataClient
  view: OpenedView
  /** The App's name, shown in its notifications and requests. */
  title: string
  /** The accessible name of the frame. Defaults to the title. */
  label?: string
  onOverload: () => void
  /** From `useCustomView`. */
  restartReason: string | false
  onRestart: () => void
  /** Whether the view is in a system window, where no other page can be opened. */
  isAlone?: boolean
  /** Set if the view is in a window. */
  mode?: 'minimized' | 'expanded'
  /** Changes when the user opens the window. */
  openSignal?: number
  onWindowMessage?: (message: WindowMessage) => void
}

/**
 * A view on its own page or in a window, with everything that it can request from the host. Use the document as the key, so
 * that a restart of the view also resets its state here.
 */
export function HostedView({
  item,
  loaded,
  client,
  view,
  title,
  label = title,
  onOverload,
  restartReason,
  onRestart,
  isAlone = false,
  mode,
  openSignal = 0,
  onWindowMessage,
}: HostedViewProps) {
  const { appId, viewId } = item
  const frame = useRef<HTMLIFrameElement>(null)
  const [answer] = useState(createAnswering)
  const visit = useRef<AbortController>(null)
  useEffect(() => {
    const controller = new AbortController()
    visit.current = controller
    return () => controller.abort()
  }, [])
  const [widgets, setWidgets] = useState<HostWidgetList>(new Map())
  const held = useHeldWidget(widgets)
  const [handle, setHandle] = useState<MessageOf<'drag-handle'>['rect']>()
  const navigate = usePageNavigate()
  const queries = useQueryClient()
  const apps = useApi().appContribution.pathFilter()

  const { contributions, running } = useToolbarApps()
  const isInToolbar = (id: string) => findToolbarView(id, contributions, running) !== undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: notifies the view when the Apps change
  useEffect(() => {
    postToView(frame, viewId, { action: 'apps-changed' })
  }, [viewId, contributions, running])

  const reportMode = () => mode && postToView(frame, viewId, { action: 'mode', mode })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only when the mode changes
  useEffect(() => void reportMode(), [mode])

  const { t } = useTranslation()
  const opening = useOpenRequest(title)
  function openApp(id: string) {
    if (isInToolbar(id)) {
      window.dispatchEvent(new CustomEvent('quenzo:open-toolbar-app', { detail: { appId: id } }))
    } else void navigate(`/apps/${encodeURIComponent(id)}`)
  }

  async function receive(message: CustomViewMessage, isLast = false) {
    if (message.action === 'ready') reportMode()
    const isLeaving = message.action === 'minimize' || message.action === 'close'
    // The view must not take away what the user is writing above it.
    if (isForWindow(message) && !(isLeaving && held.isHeld)) onWindowMessage?.(message)
    if (message.action === 'failed') loaded?.onActivity({ kind: 'error', detail: message.detail })
    if (message.action === 'host-widget') setWidgets((current) => changeWidgets(current, message))
    if (message.action === 'drag-handle') setHandle(message.rect)
    if (message.action === 'open-external') opening.ask(linkRequest(message.url))
    if (message.action === 'app-open' && (isInToolbar(message.appId) || !isAlone)) {
      const open = () => openApp(message.appId)
      if (frame.current && keyboardGuard.isPressed(frame.current)) open()
      else opening.ask({ address: message.appId, open })
    }
    if (!isViewRequest(message)) return
    const { requestId } = message
    // Changed secrets name the version that they replace. Other data would overwrite what has been stored elsewhere by then.
    const isRepeatable = isLast && message.action === 'secret'
    const reply = await answer(message, {
      appId,
      title,
      capabilities: view.capabilities,
      client: isRepeatable && client ? createHostDataClient(item, { fetcher: fetchOnceConnected }) : client,
      loaded,
      isInToolbar,
      signal: visit.current?.signal,
      onChunk: (value) => postToView(frame, viewId, { action: 'ai-chunk', requestId, value }),
    })
    postToView(frame, viewId, reply)
    // The App was updated or removed, so refetch the list of Apps.
    if (reply.error === 'AUTHORIZATION_CHANGED') void queries.invalidateQueries(apps)
  }

  return (
    <ViewFrame
      frame={frame}
      appId={appId}
      viewId={viewId}
      title={label}
      source={view.source}
      // Autoplay is only allowed in windows, which the user has opened.
      canAutoplay={mode !== undefined}
      isMinimized={mode === 'minimized'}
      openSignal={openSignal}
      onMessage={receive}
      onOverload={onOverload}
      bars={
        <>
          {restartReason && <ViewBar text={t(restartReason)} action={t('restart')} onAction={onRestart} />}
          {opening.bar}
        </>
      }
    >
      {handle && (
        <div
          className="view-handle"
          style={{ left: handle.x, top: handle.y, width: handle.width, height: handle.height }}
          onPointerLeave={() => setHandle(undefined)}
        />
      )}
      <HostWidgets
        {...held}
        findView={(id) => findToolbarView(id, contributions, running)}
        isMinimized={mode === 'minimized'}
      />
    </ViewFrame>
  )
}
