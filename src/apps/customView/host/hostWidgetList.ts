import type { MessageOf } from '../messages/customViewMessage.ts'

/** A part of ours, or another App, that a view shows in its page. */
export type HostWidget = Extract<MessageOf<'host-widget'>, { operation: 'upsert' }>

export type HostWidgetList = ReadonlyMap<string, HostWidget>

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
