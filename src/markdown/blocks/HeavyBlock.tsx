import { type ReactNode, Suspense, useEffect, useRef, useState } from 'react'
import { scrollRest } from '../../platform/scrollRest.ts'
import { Recent } from '../Recent.ts'
import { BlockSourcePlaceholder } from './BlockSourcePlaceholder.tsx'
import { MarkdownErrorBoundary } from './MarkdownErrorBoundary.tsx'
import { MarkdownFallback } from './MarkdownFallback.tsx'

interface HeavyBlockProps {
  source: string
  /** It takes many frames to draw, and another height than its source. */
  isDrawing?: boolean
  children: ReactNode
}

/** A block whose code loads when it is first seen. Where it fails, its source stays, and the rest of the note. */
export function HeavyBlock({ source, isDrawing, children }: HeavyBlockProps) {
  return (
    <MarkdownErrorBoundary resetKey={source} fallback={<MarkdownFallback source={source} />}>
      <WhenSeen source={source} waitsForCalm={isDrawing}>
        <Suspense fallback={<BlockSourcePlaceholder source={source} />}>{children}</Suspense>
      </WhenSeen>
    </MarkdownErrorBoundary>
  )
}

/** A card that people scroll back to must be as high at once as they left it, or it moves all others. */
const seen = new Recent<true>(500_000, ({ length }) => length)

interface WhenSeenProps {
  /** What the content is made from. */
  source: string
  /** To pass it is not enough: it would grow above those who have gone on, and push away what they read. */
  waitsForCalm?: boolean
  children: ReactNode
}

/** Shows its content from the moment on at which somebody could see it. The end of a folded note may never load. */
function WhenSeen({ source, waitsForCalm = false, children }: WhenSeenProps) {
  const frame = useRef<HTMLPreElement>(null)
  const [isSeen, setSeen] = useState(() => seen.get(source) ?? false)
  useEffect(() => {
    if (!frame.current) return
    let isInSight = false
    const observer = new IntersectionObserver(async (entries) => {
      isInSight = entries.at(-1)?.isIntersecting ?? false
      if (isInSight && waitsForCalm) await scrollRest()
      if (!isInSight) return
      seen.set(source, true)
      setSeen(true)
    })
    observer.observe(frame.current)
    return () => {
      isInSight = false
      observer.disconnect()
    }
  }, [source, waitsForCalm])
  return isSeen ? children : <BlockSourcePlaceholder ref={frame} source={source} />
}
