import { useRef, useState } from 'react'
import type { HostWidget, HostWidgetList } from './hostWidgetList.ts'

/** Milliseconds in which the focus comes back that a view has taken, or that has left a menu. */
const settling = 500

/** Keeps a widget as it is while somebody writes in it, whatever the view says: it may still move it. */
export function useHeldWidget(widgets: HostWidgetList) {
  const [held, setHeld] = useState<HostWidget>()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const shown = new Map(widgets)
  if (held) shown.set(held.widgetId, { ...held, rect: widgets.get(held.widgetId)?.rect ?? held.rect })
  return {
    shown,
    hold(widget: HostWidget) {
      clearTimeout(timer.current)
      setHeld(widget)
    },
    release() {
      clearTimeout(timer.current)
      timer.current = setTimeout(() => {
        // In another tab people have only left for a moment.
        if (document.hasFocus()) setHeld(undefined)
      }, settling)
    },
  }
}
