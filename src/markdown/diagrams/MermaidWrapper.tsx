import { useEffect, useState } from 'react'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import { BlockSourcePlaceholder } from '../elements/sourceFallbacks.tsx'
import { cachedDiagram, drawDiagram } from './drawDiagram.ts'
import { useScrollRest } from './useScrollRest.ts'

/** Renders a diagram as an image: an image can neither run scripts, nor load anything, nor overflow its box. */
export function MermaidWrapper({ content }: { content: string }) {
  const { resolvedTheme } = useTheme()
  const [diagram, setDiagram] = useState(() => cachedDiagram(content, resolvedTheme))
  const [failure, setFailure] = useState<Error>()
  const canDraw = useScrollRest()
  useEffect(() => {
    if (!canDraw) return
    let isCurrent = true
    drawDiagram(content, resolvedTheme).then(
      (drawn) => isCurrent && setDiagram(drawn),
      (error) => isCurrent && setFailure(error),
    )
    return () => {
      isCurrent = false
    }
  }, [canDraw, content, resolvedTheme])
  // The error boundary of the block shows its source.
  if (failure) throw failure
  if (!diagram) return <BlockSourcePlaceholder source={content} />
  return (
    <div className="diagram">
      <img {...diagram} alt={content} />
    </div>
  )
}
