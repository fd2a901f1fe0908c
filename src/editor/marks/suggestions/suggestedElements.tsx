import './suggestions.css'
import type { TElement } from 'platejs'
import type { ReactNode } from 'react'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { isText } from '../../document/nodeKinds.ts'
import { inlineSuggestions, type SuggestionData } from './suggestionData.ts'

/** By these attributes the style sheet, the style of the active suggestion and a click find a suggested node. */
export const suggestionAttributes = ({ id, type }: SuggestionData) => ({
  'data-suggestion': id,
  'data-suggestion-type': type,
})

/** A tag, link, date or formula has the colours of its suggestion, or else of that of its text. */
export function inlineSuggestionAttributes(element: TElement) {
  const [text] = element.children.flatMap((child) =>
    isText(child) ? inlineSuggestions(child).slice(-1) : [],
  )
  const own = inlineSuggestions(element).at(-1)
  const data = own ?? text
  if (!data) return undefined
  return { 'data-inline-suggestion': data.type, ...(own && suggestionAttributes(own)) }
}

interface BlockSuggestionWrapperProps {
  suggestion: SuggestionData
  /** Whether it is an answer of the AI that nobody has accepted yet. */
  isWaiting: boolean
  /** Whether the block has no text to colour, such as a picture. */
  isVoid: boolean
  children: ReactNode
}

/** A block that is inserted or removed as a whole. */
export const BlockSuggestionWrapper = ({
  suggestion,
  isWaiting,
  isVoid,
  children,
}: BlockSuggestionWrapperProps) => (
  <div
    className="block-suggestion"
    data-block-suggestion="true"
    data-waiting={isWaiting || undefined}
    {...suggestionAttributes(suggestion)}
  >
    {children}
    {isVoid && suggestion.type === 'remove' && (
      <div contentEditable={false} className="void-remove-suggestion" data-slot="void-remove-suggestion">
        <span>
          <IconlyFlatIcon name="close" width={20} />
        </span>
      </div>
    )}
  </div>
)

/** Behind a line that was split from the next one, or joined with it. */
export const LineBreakBadge = ({ suggestion }: { suggestion: SuggestionData }) => (
  <span
    contentEditable={false}
    className="line-break-badge"
    data-block-suggestion="true"
    {...suggestionAttributes(suggestion)}
  >
    ↵
  </span>
)
