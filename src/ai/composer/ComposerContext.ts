import { createContext, use } from 'react'

/** What the composer's menus and buttons share. */
export interface Composer {
  /** What can go along with a question, if anything: files to an agent here, or pictures to a model that sees them. */
  attachable?: { icon: string; text: string }
  hasThinking: boolean
  canSearchWeb: boolean
  /** Opens the browser's file picker. */
  pickFiles: () => void
  submit: () => void
  openHistory: () => void
  openSettings: () => void
}

export const ComposerContext = createContext<Composer | undefined>(undefined)

export function useComposer(): Composer {
  const composer = use(ComposerContext)
  if (!composer) throw new Error('Only for parts of the composer')
  return composer
}
