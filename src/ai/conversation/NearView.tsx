import { type ReactNode, useEffect, useRef, useState } from 'react'

/** Pixels above and below the view in which messages are drawn. */
const margin = 1500

interface NearViewProps {
  /** The text that the children draw. It holds their place. */
  text: string
  /** Drawn at once. */
  isNear: boolean
  children: ReactNode
}

/** Draws a message when it comes near the view: all messages of a long conversation at once would block the page. */
export function NearView({ text, isNear, children }: NearViewProps) {
  const [isDrawn, setDrawn] = useState(isNear)
  const place = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (isDrawn || !place.current) return
    const root = place.current.closest('.conversation')
    const watch = new IntersectionObserver(([entry]) => entry?.isIntersecting && setDrawn(true), {
      root,
      rootMargin: `${margin}px 0px`,
    })
    watch.observe(place.current)
    return () => watch.disconnect()
  }, [isDrawn])
  if (isDrawn) return children
  return <div ref={place} className="message-place" style={{ height: estimatedHeight(text) }} />
}

const estimatedHeight = (text: string) => {
  const lines = text.split('\n').reduce((sum, line) => sum + Math.ceil(line.length / 90), 0)
  return 60 + lines * 28
}
