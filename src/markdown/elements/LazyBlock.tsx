import { type ReactNode, use, useEffect, useRef, useState } from 'react'
import { scrollRest } from '../../platform/scrollRest.ts'
import { codeOf, useCode } from '../../ui/onDemand.tsx'
import { LruCache } from '../LruCache.ts'
import { Copied } from './Copied.ts'
import { Printed } from './Printed.ts'
import { BlockSourcePlaceholder, MarkdownErrorBoundary, MarkdownFallback } from './sourceFallbacks.tsx'

interface LazyBlockProps {
  /** The source that the children render. It is shown until they have loaded, or if they fail. */
  source: string
  /** Diagrams block the main thread while they are drawn, and their height differs from that of their source. */
  isDiagram?: boolean
  children: ReactNode
}

/** A block whose code loads when it first scrolls into view. */
export function LazyBlock({ source, isDiagram, children }: LazyBlockProps) {
  return (
    <MarkdownErrorBoundary resetKey={source} fallback={<MarkdownFallback source={source} />}>
      <MountInView source={source} waitsForScrollRest={isDiagram}>
        <BlockOnDemand source={source}>{children}</BlockOnDemand>
      </MountInView>
    </MarkdownErrorBoundary>
  )
}

function BlockOnDemand({ source, children }: LazyBlockProps) {
  return useCode(codeOf(children), {}) ? children : <BlockSourcePlaceholder source={source} />
}

/** These blocks mount at once, so that cards keep their height when users scroll back to them. */
const mountedSources = new LruCache<true>(500_000, ({ length }) => length)

interface MountInViewProps {
  source: string
  /** Otherwise a block that users only scroll past would grow above them and shift what they read. */
  waitsForScrollRest?: boolean
  children: ReactNode
}

/** Mounts its children when they scroll into view, which the end of a collapsed note may never do. */
function MountInView({ source, waitsForScrollRest = false, children }: MountInViewProps) {
  const placeholder = useRef<HTMLPreElement>(null)
  const isPrinted = use(Printed)
  const isCopied = use(Copied)
  const [isMounted, setMounted] = useState(() => isPrinted || (mountedSources.get(source) ?? false))
  useEffect(() => {
    if (!placeholder.current) return
    let isInView = false
    const observer = new IntersectionObserver(async (entries) => {
      isInView = entries.at(-1)?.isIntersecting ?? false
      if (isInView && waitsForScrollRest) await scrollRest()
      if (!isInView) return
      mountedSources.set(source, true)
      setMounted(true)
    })
    observer.observe(placeholder.current)
    return () => {
      isInView = false
      observer.disconnect()
    }
  }, [source, waitsForScrollRest])
  return isMounted && !isCopied ? children : <BlockSourcePlaceholder ref={placeholder} source={source} />
}
