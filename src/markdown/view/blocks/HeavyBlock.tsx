import { type ReactNode, Suspense } from 'react'
import { BlockSourcePlaceholder } from './BlockSourcePlaceholder.tsx'
import { MarkdownErrorBoundary } from './MarkdownErrorBoundary.tsx'
import { MarkdownFallback } from './MarkdownFallback.tsx'
import { WhenSeen } from './WhenSeen.tsx'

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
