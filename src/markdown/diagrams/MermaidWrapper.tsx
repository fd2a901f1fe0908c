import { useCallback, useEffect, useRef, useState } from 'react'
import { useScrollRest } from '../../platform/useScrollRest.ts'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import { BlockSourcePlaceholder } from '../elements/sourceFallbacks.tsx'
import { cachedDiagram, drawDiagram } from './drawDiagram.ts'

/** Renders a diagram as an image: an image can neither run scripts, nor load anything, nor overflow its box. */
export function MermaidWrapper({ content }: { content: string }) {
  const { resolvedTheme: theme, palette } = useTheme()
  const [diagram, setDiagram] = useState(() => cachedDiagram(content, palette))
  const [failure, setFailure] = useState<Error>()
  const canDraw = useScrollRest()
  const place = useRef<Element>(null)
  const keepPlace = useCallback((element: Element | null) => {
    place.current = element
  }, [])
  useEffect(() => {
    if (!canDraw || !place.current) return
    let isCurrent = true
    drawDiagram(content, { theme, palette, place: place.current }).then(
      (drawn) => isCurrent && setDiagram(drawn),
      (error) => isCurrent && setFailure(error),
    )
    return () => {
      isCurrent = false
    }
  }, [canDraw, content, theme, palette])
  // Inserted, and never written: readers would see an empty box.
  if (!content.trim()) return null
  // The error boundary of the block shows its source.
  if (failure) throw failure
  if (!diagram) return <BlockSourcePlaceholder ref={keepPlace} source={content} />
  return (
    <div ref={keepPlace} className="diagram">
      <img {...diagram} alt={content} />
    </div>
  )
}
