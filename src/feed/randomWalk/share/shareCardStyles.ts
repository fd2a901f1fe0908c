import type { Theme } from '../../../ui/controls/theme/theme.ts'

/** A look of the shared card. Its colours are in the style sheet, under its id. */
export interface ShareCardStyle {
  id: 'paper' | 'ticket' | 'night'
  /** Translation key. */
  name: string
  theme: Theme
}

export const shareCardStyles: readonly [ShareCardStyle, ...ShareCardStyle[]] = [
  { id: 'paper', name: 'paper-note', theme: 'light' },
  { id: 'ticket', name: 'ticket-stub', theme: 'light' },
  { id: 'night', name: 'night-voyage', theme: 'dark' },
]
