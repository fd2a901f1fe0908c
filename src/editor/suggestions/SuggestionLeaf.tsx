import type { TText } from 'platejs'
import type { ReactNode } from 'react'
import { suggestionAttributes } from './suggestedElements.tsx'
import { inlineSuggestions } from './suggestionData.ts'

/** Suggested text. */
export function SuggestionLeaf({ leaf, children }: { leaf: TText; children: ReactNode }) {
  const suggestions = inlineSuggestions(leaf)
  const last = suggestions.at(-1)
  const Tag = suggestions.some(({ type }) => type === 'remove') ? 'del' : 'ins'
  return (
    <Tag className="suggestion-leaf" {...(last && suggestionAttributes(last))}>
      {children}
    </Tag>
  )
}
