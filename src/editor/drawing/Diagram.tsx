/*
 * Shows the cached picture for the source and theme first, if there is one, then asks
 * `drawDiagram` again whenever either changes. Success replaces the picture and clears the broken
 * flag. Failure only sets the flag, so an earlier picture stays, marked as outdated, with the
 * notice below it.
 */
import { useEffect, useState } from 'react'
import { cachedDiagram, drawDiagram } from '../../markdown/diagrams/drawDiagram.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'

/** Draws a diagram while its source is being written. The last valid picture stays. */
export function Diagram({ source }: { source: string }) {
  const { t } = useTranslation()
  const { resolvedTheme } = useTheme()
  const [diagram, setDiagram] = useState(() => cachedDiagram(source, resolvedTheme))
  const [isBroken, setBroken] = useState(false)
  useEffect(() => {
    // The cleanup turns this false before the next effect runs, so a slow drawing of an older
    // source cannot replace a newer one.
    let isCurrent = true
    drawDiagram(source, resolvedTheme).then(
      (drawn) => {
        if (!isCurrent) return
        setDiagram(drawn)
        setBroken(false)
      },
      () => isCurrent && setBroken(true),
    )
    return () => {
      isCurrent = false
    }
  }, [source, resolvedTheme])
  return (
    <div className="code-drawing-picture">
      {diagram && <img {...diagram} alt={source} draggable={false} data-outdated={isBroken || undefined} />}
      {isBroken && <p role="status">{t('diagram-not-drawn')}</p>}
      {!diagram && !isBroken && <LoadingIcon />}
    </div>
  )
}
