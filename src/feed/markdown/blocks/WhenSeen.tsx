import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Recent } from '../Recent.ts'
import { BlockSourcePlaceholder } from './BlockSourcePlaceholder.tsx'

/** A card that people scroll back to must be as high at once as they left it, or it moves all others. */
const seen = new Recent<true>(500_000, ({ length }) => length)

interface WhenSeenProps {
  /** What the content is made from. */
  source: string
  children: ReactNode
}

/** Shows its content from the moment on at which somebody could see it. The end of a folded note may never load. */
export function WhenSeen({ source, children }: WhenSeenProps) {
  const frame = useRef<HTMLPreElement>(null)
  const [isSeen, setSeen] = useState(() => seen.get(source) ?? false)
  useEffect(() => {
    if (!frame.current) return
    const observer = new IntersectionObserver((entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return
      seen.set(source, true)
      setSeen(true)
    })
    observer.observe(frame.current)
    return () => observer.disconnect()
  }, [source])
  return isSeen ? children : <BlockSourcePlaceholder ref={frame} source={source} />
}
