import type { Theme } from '../../../ui/controls/theme/theme.ts'

/** One look of the walk. Its colours and its scene are in the style sheet named after its id. */
export interface WalkSkin {
  id: 'memory' | 'island' | 'cosmos' | 'ink' | 'pixel' | 'garden' | 'crt'
  /** Translation keys. */
  name: string
  description: string
  /** Shown above the heading, the same in every language. */
  label: string
  /** Missing for the application's own theme. */
  theme?: Theme
}

/** In the order of the menu. */
export const walkSkins: readonly [WalkSkin, ...WalkSkin[]] = [
  { id: 'memory', name: 'memory-star-map', description: 'quiet-and-deep', label: 'RANDOM WALK' },
  {
    id: 'island',
    name: 'island-journal',
    description: 'sea-breeze-and-paper',
    label: 'ISLAND JOURNAL',
    theme: 'light',
  },
  {
    id: 'cosmos',
    name: 'midnight-observatory',
    description: 'star-trails-and-coordinates',
    label: 'NIGHT OBSERVATORY',
    theme: 'dark',
  },
  {
    id: 'ink',
    name: 'ink-garden',
    description: 'rice-paper-and-space',
    label: '山 中 漫 录',
    theme: 'light',
  },
  {
    id: 'pixel',
    name: 'pixel-wander',
    description: 'handheld-and-map',
    label: 'WEEKEND WALK',
    theme: 'light',
  },
  {
    id: 'garden',
    name: 'seaside-garden',
    description: 'evening-breeze-and-lights',
    label: 'MEMORY GARDEN',
    theme: 'light',
  },
  {
    id: 'crt',
    name: 'crt-terminal',
    description: 'phosphor-and-scanlines',
    label: 'MEMORY TERMINAL',
    theme: 'dark',
  },
]

export const defaultWalkSkin = walkSkins[0]
