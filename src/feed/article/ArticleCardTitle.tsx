import { useEffect, useRef, useState } from 'react'
import { ControlTooltip } from '../../ui/controls/ControlTooltip.tsx'

interface ArticleCardTitleProps {
  title: string
  isExpanded: boolean
}

/** At most two lines. Only a title that needs more has all of it in a tooltip. */
export function ArticleCardTitle({ title, isExpanded }: ArticleCardTitleProps) {
  const heading = useRef<HTMLHeadingElement>(null)
  const [isCut, setCut] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another title may need more room in the same box
  useEffect(() => {
    const element = heading.current
    if (!element) return
    // It also answers for the first size, when the page is laid out anyway.
    const observer = new ResizeObserver(() => {
      const { scrollHeight, clientHeight, scrollWidth, clientWidth } = element
      setCut(scrollHeight > clientHeight + 1 || scrollWidth > clientWidth + 1)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [title])
  return (
    <h3 ref={heading} className="article-title" data-expanded={isExpanded || undefined}>
      {title}
      {isCut && (
        <ControlTooltip side="top" align="start" sideOffset={6} delay={250} className="article-title-tooltip">
          {title}
        </ControlTooltip>
      )}
    </h3>
  )
}
