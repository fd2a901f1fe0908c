import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'

/** Pixels above and below the view in which messages are drawn. */
const margin = 1500

interface NearViewProps {
  /** The message's place in the conversation. */
  index: number
  /** The text that the children draw. It holds their place. */
  text: string
  /** Drawn at once. */
  isNear: boolean
  children: ReactNode
}

/** Draws a message when it comes near the view: all messages of a long conversation at once would block the page. */
export function NearView({ index, text, isNear, children }: NearViewProps) {
  const [isDrawn, setDrawn] = useState(isNear)
  if (isNear && !isDrawn) setDrawn(true)
  const [height] = useState(() => (isNear ? 0 : estimatedHeight(text)))
  const place = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (isDrawn || !place.current) return
    const watch = new IntersectionObserver(([entry]) => entry?.isIntersecting && setDrawn(true), {
      root: place.current.closest('.conversation'),
      rootMargin: `${margin}px 0px`,
    })
    watch.observe(place.current)
    return () => watch.disconnect()
  }, [isDrawn])

  // The browser keeps the text in its place, except in Safari and while the view follows the end.
  useLayoutEffect(() => {
    const area = place.current?.closest('.conversation')
    if (!isDrawn || !height || !place.current || !area) return
    const { bottom } = place.current.getBoundingClientRect()
    const isAnchored = getComputedStyle(area).getPropertyValue('overflow-anchor') === 'auto'
    if (!isAnchored && bottom < area.getBoundingClientRect().bottom) {
      area.scrollTop += place.current.offsetHeight - height
    }
  }, [isDrawn, height])

  return (
    <div
      ref={place}
      className="message-place"
      data-ai-message-index={isDrawn ? undefined : index}
      style={isDrawn ? undefined : { height }}
    >
      {isDrawn && children}
    </div>
  )
}

const estimatedHeight = (text: string) => {
  const lines = text.split('\n').reduce((sum, line) => sum + Math.ceil(line.length / 90), 0)
  return 60 + lines * 28
}
