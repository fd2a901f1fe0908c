import { useEffect, useEffectEvent, useState } from 'react'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { desktopShell } from '../../platform/desktopShell.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { readCachedAppTitle } from '../contributions/appTitleCache.ts'
import { HostedView, type WindowMessage } from '../customView/host/HostedView.tsx'
import type { LoadedCustomView } from '../customView/host/LoadedCustomView.ts'
import type { ViewWindow } from '../customView/host/loadCustomView.ts'
import { useCustomView } from '../customView/host/useCustomView.ts'
import { useDataClient } from '../customView/host/useDataClient.ts'
import { AppFailure } from '../page/AppFailure.tsx'
import type { ViewState } from './AppWindowStore.ts'
import { type FloatingViewMode, WindowFrame } from './WindowFrame.tsx'
import { floatingTitleBarHeight, type Size } from './windowGeometry.ts'

interface FloatingCustomViewProps {
  item: AppContribution
  /** Set for a view under development, as is the title. */
  loaded?: LoadedCustomView
  developmentTitle?: string
  /** Incremented to restore a minimised window. */
  expandSignal?: number
  /** Incremented to minimise the window. */
  minimizeSignal?: number
  zIndex?: number
  /** The size of the window area. */
  viewport?: Size
  /** Whether the view fills a system window of the desktop application. */
  nativeWindow?: boolean
  onClose: () => void
  onFocus?: () => void
  onViewStateChange?: (state: ViewState) => void
}

/** Used until the view has loaded, or if that fails, so that the window can be moved and closed. */
const unknownWindow: ViewWindow = {
  presentation: 'floating-window',
  width: 360,
  height: 520,
  minWidth: 280,
  minHeight: 180,
  resizable: true,
  resizeAxis: 'both',
}

const silent = { playing: false, label: '' }

/** An App's view in a window above the page. */
export function FloatingCustomView({
  item,
  loaded,
  developmentTitle,
  expandSignal = 0,
  minimizeSignal = 0,
  nativeWindow = false,
  onClose,
  onViewStateChange,
  ...place
}: FloatingCustomViewProps) {
  const { t, language } = useTranslation()
  const { view, restartReason, retry, stop } = useCustomView(item, loaded, {
    titleBarHeight: floatingTitleBarHeight,
  })
  const client = useDataClient(item, loaded)
  // Keep the window unchanged while the view reloads.
  const [known, setKnown] = useState<ViewWindow>(loaded ?? unknownWindow)
  if (view.status === 'ready' && view.window !== known) setKnown(view.window)

  const { mode, setMode, minimize, toggleMaximized } = useWindowMode(
    nativeWindow,
    expandSignal,
    minimizeSignal,
  )
  // Ignore the reported state of a view that was replaced.
  const source = view.status === 'ready' ? view.source : undefined
  const [said, setSaid] = useState({ ...silent, source })
  const { playing, label } = said.source === source ? said : silent
  const minimized = mode === 'minimized'
  const report = useEffectEvent((state: ViewState) => onViewStateChange?.(state))
  useEffect(() => report({ minimized, playing, label }), [minimized, playing, label])

  function receive(message: WindowMessage) {
    if (message.action === 'close') onClose()
    if (message.action === 'minimize') minimize()
    if (message.action === 'expand' && !nativeWindow) setMode('normal')
    if (message.action === 'state') {
      setSaid({ playing: message.playing, label: message.label ?? '', source })
    }
  }

  const cachedTitle = readCachedAppTitle(item, language)
  const loadedTitle = view.status === 'ready' ? view.title : cachedTitle
  const title = developmentTitle ?? loadedTitle ?? ''
  // A view under development could use the label to impersonate another App.
  const name = developmentTitle ?? (label || title)
  return (
    <WindowFrame
      {...place}
      item={item}
      window={known}
      developmentTitle={developmentTitle}
      label={name}
      mode={mode}
      isNative={nativeWindow}
      expandSignal={expandSignal}
      isReady={view.status === 'ready'}
      onMinimize={minimize}
      onToggleMaximized={toggleMaximized}
      onClose={onClose}
    >
      {view.status === 'loading' && <LoadingIcon size={24} className="h-full w-full" />}
      {view.status === 'ready' && (
        <HostedView
          key={view.source}
          item={item}
          loaded={loaded}
          client={client}
          view={view}
          title={title}
          label={name}
          isAlone={nativeWindow}
          mode={minimized ? 'minimized' : 'expanded'}
          openSignal={expandSignal}
          onWindowMessage={receive}
          onOverload={stop}
          restartReason={restartReason}
          onRestart={retry}
        />
      )}
      {(view.status === 'error' || view.status === 'overloaded') && (
        <AppFailure
          text={t(view.status === 'error' ? 'extension-app-ui-load-error' : 'app-overloads-page')}
          onRetry={retry}
        />
      )}
    </WindowFrame>
  )
}

/** The mode of a window. System windows are controlled by the desktop application. */
function useWindowMode(isNative: boolean, expandSignal: number, minimizeSignal: number) {
  const [mode, setMode] = useState<FloatingViewMode>('normal')
  const [lastExpandSignal, setLastExpandSignal] = useState(expandSignal)
  if (expandSignal !== lastExpandSignal) {
    setLastExpandSignal(expandSignal)
    if (mode === 'minimized') setMode('normal')
  }
  const [lastMinimizeSignal, setLastMinimizeSignal] = useState(minimizeSignal)
  if (minimizeSignal !== lastMinimizeSignal) {
    setLastMinimizeSignal(minimizeSignal)
    setMode('minimized')
  }
  const follow = useEffectEvent((isMaximized: boolean) => setMode(isMaximized ? 'maximized' : 'normal'))
  useEffect(() => {
    if (isNative) return desktopShell()?.onExtensionWindowMaximized?.((isMaximized) => follow(isMaximized))
  }, [isNative])

  function minimize() {
    if (isNative) void desktopShell()?.controlExtensionWindow?.('minimize')
    else setMode('minimized')
  }
  async function toggleMaximized() {
    if (!isNative) return setMode((current) => (current === 'maximized' ? 'normal' : 'maximized'))
    const answer = await desktopShell()?.controlExtensionWindow?.('toggle-maximized')
    if (answer) setMode(answer.maximized ? 'maximized' : 'normal')
  }
  return { mode, setMode, minimize, toggleMaximized }
}
