/*
 * Renders an element's icon and localized name, either bare or inside a chip that hands the
 * element's colour to the styles as --element. Both read elementStyles, so a chip and its label
 * stay in step.
 */
import type { CSSProperties } from 'react'
import { textIn } from '../../texts/textPair.ts'
import { type ElementId, elementStyles } from '../catalogue/elementStyles.ts'

export const ElementLabel = ({ element, locale }: { element: ElementId; locale: string }) => (
  <>
    <svg viewBox="0 0 24 24" aria-hidden className="element-icon">
      <path d={elementStyles[element].icon} fillRule="evenodd" />
    </svg>
    {textIn(locale)(elementStyles[element].name)}
  </>
)

export const ElementChip = ({ element, locale }: { element: ElementId; locale: string }) => (
  <span className="element-chip" style={{ '--element': elementStyles[element].colour } as CSSProperties}>
    <ElementLabel element={element} locale={locale} />
  </span>
)
