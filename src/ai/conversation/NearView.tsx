import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'

/** Messages within this distance of the viewport are rendered, in pixels. */
const margin = 1500

interface NearViewProps {
  /** The message's index in the conversation. */
  index: number
  /** The text of the children. Shown as a placeholder until they are rendered. */
  text: string
  /** Renders the children immediately. */
  isNear: boolean
  children: ReactNode
}

/** Renders a message when it comes near the viewport. Rendering a long conversation at once would block the page. */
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

  // Corrects the scroll position where scroll anchoring doesn't: in Safari, and while the view follows the end.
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
