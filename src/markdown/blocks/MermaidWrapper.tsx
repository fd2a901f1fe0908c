import { useEffect, useState } from 'react'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import { BlockSourcePlaceholder } from './BlockSourcePlaceholder.tsx'
import { drawDiagram, drawnDiagram } from './drawDiagram.ts'
import { useCalmed } from './useCalmed.ts'

/** A diagram as a picture: nothing in a picture can run, load anything or reach out of its frame. */
export function MermaidWrapper({ content }: { content: string }) {
  const { resolvedTheme } = useTheme()
  const [diagram, setDiagram] = useState(() => drawnDiagram(content, resolvedTheme))
  const [failure, setFailure] = useState<Error>()
  const hasCalmed = useCalmed()
  useEffect(() => {
    if (!hasCalmed) return
    let isShown = true
    drawDiagram(content, resolvedTheme).then(
      (drawn) => isShown && setDiagram(drawn),
      (error) => isShown && setFailure(error),
    )
    return () => {
      isShown = false
    }
  }, [hasCalmed, content, resolvedTheme])
  // The boundary around the block shows its source.
  if (failure) throw failure
  if (!diagram) return <BlockSourcePlaceholder source={content} />
  return (
    <div className="diagram">
      <img {...diagram} alt={content} />
    </div>
  )
}
