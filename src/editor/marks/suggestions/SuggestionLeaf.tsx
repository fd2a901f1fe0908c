import type { TText } from 'platejs'
import type { ReactNode } from 'react'
import { suggestionAttributes } from './suggestedElements.tsx'
import { inlineSuggestions, isRemovedInline } from './suggestionData.ts'

/** Suggested text. */
export function SuggestionLeaf({ leaf, children }: { leaf: TText; children: ReactNode }) {
  const last = inlineSuggestions(leaf).at(-1)
  const Tag = isRemovedInline(leaf) ? 'del' : 'ins'
  return (
    <Tag
      className="suggestion-leaf"
      data-waiting={leaf.suggestionTransient}
      {...(last && suggestionAttributes(last))}
    >
      {children}
    </Tag>
  )
}
