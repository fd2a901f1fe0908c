import './hostWidgets.css'
import { QuenzoEditor } from '../../../screens/editorPreload.ts'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import type { RunningView } from '../../windows/runningViews.ts'
import type { MessageOf } from '../messages/customViewMessage.ts'
import { EmbeddedAppView } from './EmbeddedAppView.tsx'

/** A part of ours, or another App, that a view shows in its page. */
export type HostWidget = Extract<MessageOf<'host-widget'>, { operation: 'upsert' }>

type HostWidgetList = ReadonlyMap<string, HostWidget>

/** A few are what a view needs. Hundreds would freeze the page. */
const mostWidgets = 8

/** The widgets after a message of the view. */
export function changeWidgets(widgets: HostWidgetList, message: MessageOf<'host-widget'>): HostWidgetList {
  const changed = new Map(widgets)
  if (message.operation === 'remove') changed.delete(message.widgetId)
  else if (changed.has(message.widgetId) || changed.size < mostWidgets) {
    changed.set(message.widgetId, message)
  }
  return changed
}

interface HostWidgetsProps {
  widgets: HostWidgetList
  /** Finds the view of another App. */
  findView: (appId: string) => RunningView | undefined
}

/** Lies above the view, where it has left room. */
export const HostWidgets = ({ widgets, findView }: HostWidgetsProps) =>
  [...widgets.values()].map((widget) => {
    const { x, y, width, height } = widget.rect
    const shown = widget.kind === 'app-view' ? findView(widget.appId) : undefined
    return (
      <div
        key={widget.widgetId}
        className="host-widget"
        data-kind={widget.kind}
        style={{ left: Math.max(0, x), top: Math.max(0, y), width, height }}
        inert={widget.interactive === false}
      >
        {shown && <EmbeddedAppView {...shown} />}
        {widget.kind === 'capture-editor' && (
          <>
            <LoadingIcon size={24} />
            <QuenzoEditor mode="create" hiddenToolbar stayOnPage />
          </>
        )}
      </div>
    )
  })
