import './hostWidgets.css'
import { QuenzoEditor } from '../../../screens/editorPreload.ts'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import type { MessageOf } from '../messages/customViewMessage.ts'

/** A part of ours that a view shows in its page. */
export type HostWidget = Extract<MessageOf<'host-widget'>, { operation: 'upsert' }>

type HostWidgetList = ReadonlyMap<string, HostWidget>

/** One composer is what a view needs. Hundreds would freeze the page. */
const mostWidgets = 8

/** The widgets after a message of the view. */
export function changeWidgets(widgets: HostWidgetList, message: MessageOf<'host-widget'>): HostWidgetList {
  const changed = new Map(widgets)
  if (message.operation === 'remove') changed.delete(message.widgetId)
  // Other Apps inside a view come with the windows of Apps.
  else if (
    message.kind === 'capture-editor' &&
    (changed.has(message.widgetId) || changed.size < mostWidgets)
  ) {
    changed.set(message.widgetId, message)
  }
  return changed
}

/** Lies above the view, where it has left room. */
export const HostWidgets = ({ widgets }: { widgets: HostWidgetList }) =>
  [...widgets.values()].map(({ widgetId, interactive, rect: { x, y, width, height } }) => (
    <div
      key={widgetId}
      className="host-widget"
      style={{ left: Math.max(0, x), top: Math.max(0, y), width, height }}
      inert={interactive === false}
    >
      <LoadingIcon size={24} />
      <QuenzoEditor mode="create" hiddenToolbar stayOnPage />
    </div>
  ))
