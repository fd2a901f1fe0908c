import { useEffect, useState } from 'react'
import type { HostWidget } from './hostWidgetList.ts'

/** Identifies what is rendered: a view can use the id of a widget again for another one. */
export const keyOf = (widget: HostWidget) =>
  [widget.widgetId, widget.kind, widget.kind === 'app-view' && widget.appId].join(' ')

/** The time before each new widget, in which the keyboard guard can run. In milliseconds. */
const pause = 100

/**
 * Adds new widgets one after the other. A view that mounts many composers at once, or again and again, would freeze the page,
 * and could take the focus meanwhile.
 */
export function useOneByOne(widgets: readonly HostWidget[]): HostWidget[] {
  const [mounted, setMounted] = useState<readonly string[]>([])
  const requested = widgets.map(keyOf)
  const kept = mounted.filter((key) => requested.includes(key))
  if (kept.length < mounted.length) setMounted(kept)
  const next = requested.find((key) => !mounted.includes(key))
  useEffect(() => {
    if (next === undefined) return
    const timer = setTimeout(() => setMounted((current) => [...current, next]), pause)
    return () => clearTimeout(timer)
  }, [next])
  return widgets.filter((widget) => mounted.includes(keyOf(widget)))
}
