import type { MessageOf } from '../messages/customViewMessage.ts'

/** Our composer or another App, embedded in a view. */
export type HostWidget = Extract<MessageOf<'host-widget'>, { operation: 'upsert' }>

export type HostWidgetList = ReadonlyMap<string, HostWidget>

/** The maximum number of widgets in a view. Hundreds would freeze the page. */
const mostWidgets = 8

/** Returns the list after applying a message of the view. */
export function changeWidgets(widgets: HostWidgetList, message: MessageOf<'host-widget'>): HostWidgetList {
  const changed = new Map(widgets)
  if (message.operation === 'remove') changed.delete(message.widgetId)
  else if (changed.has(message.widgetId) || changed.size < mostWidgets) {
    changed.set(message.widgetId, message)
  }
  return changed
}
