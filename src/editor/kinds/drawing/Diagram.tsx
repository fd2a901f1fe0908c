import { useEffect, useRef, useState } from 'react'
import { cachedDiagram, drawDiagram } from '../../../markdown/diagrams/drawDiagram.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { useTheme } from '../../../ui/controls/theme/ThemeProvider.tsx'

/** Draws a diagram while its source is being written. The last valid picture stays. */
export function Diagram({ source }: { source: string }) {
  const { t } = useTranslation()
  const { resolvedTheme: theme, palette } = useTheme()
  const [diagram, setDiagram] = useState(() => cachedDiagram(source, palette))
  const place = useRef<HTMLDivElement>(null)
  const [isBroken, setBroken] = useState(false)
  useEffect(() => {
    if (!place.current) return
    let isCurrent = true
    drawDiagram(source, { theme, palette, place: place.current }).then(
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
  }, [source, theme, palette])
  return (
    <div ref={place} className="code-drawing-picture">
      {diagram && <img {...diagram} alt={source} draggable={false} data-outdated={isBroken || undefined} />}
      {isBroken && (
        <p role="status" dir="auto">
          {t('diagram-not-drawn')}
        </p>
      )}
      {!diagram && !isBroken && <LoadingIcon />}
    </div>
  )
}
