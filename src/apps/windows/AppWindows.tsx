import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { desktopShell } from '../../platform/desktopShell.ts'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import { lastingLayer } from '../../ui/controls/back/OverlayBackManager.ts'
import { useBackLayer } from '../../ui/controls/back/useOverlayBack.tsx'
import { dropForeignViewState } from '../customView/host/embeddedStorage.ts'
import { appWindows } from './AppWindowStore.ts'
import { FloatingCustomView } from './FloatingCustomView.tsx'
import { useToolbarViews } from './toolbarViews.ts'
import { useAppRequests } from './useAppRequests.ts'
import type { Size } from './windowGeometry.ts'

/** The open toolbar Apps. They are rendered outside of the pages, so that they keep running during navigation. */
export const AppWindows = observer(function AppWindows() {
  const views = useToolbarViews()
  const [area, setArea] = useState<HTMLElement | null>(null)
  const viewport = useSize(area)
  useAppRequests(views)
  useSystemWindows()
  useBackToMinimize()
  useEffect(dropForeignViewState, [])

  // Apps that were disabled or removed while open.
  const gone = [...appWindows.open.keys()].filter((key) => !views.some(({ item }) => item.key === key))
  useEffect(() => {
    for (const key of gone) appWindows.close(key)
  })

  return (
    <div ref={setArea} className="app-windows">
      {viewport &&
        [...appWindows.open].map(([key, { height, expandSignal, minimizeSignal }]) => {
          const view = views.find(({ item }) => item.key === key)
          return (
            view && (
              <FloatingCustomView
                key={key}
                item={view.item}
                loaded={view.loaded}
                developmentTitle={view.title}
                expandSignal={expandSignal}
                minimizeSignal={minimizeSignal}
                zIndex={height}
                viewport={viewport}
                onFocus={() => appWindows.raise(key)}
                onViewStateChange={(state) => appWindows.report(key, state)}
                onClose={() => appWindows.close(key)}
              />
            )
          )
        })}
    </div>
  )
})

/** Returns the size of an element, or undefined until it is measured. */
function useSize(element: HTMLElement | null): Size | undefined {
  const [size, setSize] = useState<Size>()
  useEffect(() => {
    if (!element) return
    const observer = new ResizeObserver(() =>
      setSize({ width: element.clientWidth, height: element.clientHeight }),
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [element])
  return size
}

/** Tracks the state of Apps in system windows. */
function useSystemWindows() {
  useEffect(() => {
    const shell = desktopShell()
    const stops = [
      shell?.onExtensionWindowState?.(({ key, state }) =>
        appWindows.report(key, { ...state, minimized: false }),
      ),
      shell?.onExtensionWindowClosed?.((key) => appWindows.forget(key)),
    ]
    return () => {
      for (const stop of stops) stop?.()
    }
  }, [])
}

/** On phones, Back leaves the window that covers the page. */
function useBackToMinimize() {
  const isPhone = useMediaQuery('(width < 48rem), (hover: none)')
  const { pathname, search } = useLocation()
  const { front } = appWindows
  const goBack = () => front && appWindows.goBack(front)
  useBackLayer(lastingLayer, isPhone && front !== undefined, goBack, pathname + search)
}
