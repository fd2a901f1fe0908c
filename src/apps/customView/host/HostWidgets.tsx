import './hostWidgets.css'
import { QuenzoEditor } from '../../../screens/editorPreload.ts'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import type { RunningView } from '../../windows/runningViews.ts'
import { EmbeddedAppView } from './EmbeddedAppView.tsx'
import type { useHeldWidget } from './useHeldWidget.ts'
import { keyOf, useOneByOne } from './useOneByOne.ts'

interface HostWidgetsProps extends Omit<ReturnType<typeof useHeldWidget>, 'isHeld'> {
  /** Finds the view of another App. */
  findView: (appId: string) => RunningView | undefined
  isMinimized: boolean
}

/** A constant, so that it isn't rendered again each time the view moves it. */
const composer = (
  <>
    <LoadingIcon size={24} />
    <QuenzoEditor mode="create" hiddenToolbar stayOnPage />
  </>
)

/** Renders the widgets above the view, at the positions that it has requested. */
export function HostWidgets({ shown: requested, hold, release, findView, isMinimized }: HostWidgetsProps) {
  return useOneByOne([...requested.values()]).map((widget) => {
    const { x, y, width, height } = widget.rect
    const shown = widget.kind === 'app-view' ? findView(widget.appId) : undefined
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: only tracks whether the focus is inside
      <div
        key={keyOf(widget)}
        className="host-widget"
        data-kind={widget.kind}
        style={{ left: Math.max(0, x), top: Math.max(0, y), width, height }}
        inert={widget.interactive === false}
        onFocus={() => hold(widget)}
        onBlur={release}
      >
        {shown && (
          <EmbeddedAppView {...shown} onFocusChange={(hasFocus) => (hasFocus ? hold(widget) : release())} />
        )}
        {/* Minimised, it would keep the next note from the composer of the list. */}
        {widget.kind === 'capture-editor' && !isMinimized && composer}
      </div>
    )
  })
}
