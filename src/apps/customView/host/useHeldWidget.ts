import { useRef, useState } from 'react'
import type { HostWidget, HostWidgetList } from './hostWidgetList.ts'

/** The time for the focus to return after a view has stolen it or a menu has closed, in milliseconds. */
const settling = 500

/** Keeps a widget unchanged while the user is typing in it. The view can only move it meanwhile. */
export function useHeldWidget(widgets: HostWidgetList) {
  const [held, setHeld] = useState<HostWidget>()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const shown = new Map(widgets)
  if (held) shown.set(held.widgetId, { ...held, rect: widgets.get(held.widgetId)?.rect ?? held.rect })
  return {
    shown,
    isHeld: held !== undefined,
    hold(widget: HostWidget) {
      clearTimeout(timer.current)
      setHeld(widget)
    },
    release() {
      clearTimeout(timer.current)
      timer.current = setTimeout(() => {
        // Keep it if the user has only switched to another tab, unless their field was removed meanwhile.
        if (document.hasFocus() || document.activeElement === document.body) setHeld(undefined)
      }, settling)
    },
  }
}
