import { createContext, use } from 'react'

/** What the composer's menus and buttons share. */
export interface Composer {
  /** The chosen model can see pictures. */
  areImagesAllowed: boolean
  hasThinking: boolean
  canSearchWeb: boolean
  /** Opens the browser's file picker. */
  pickImages: () => void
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
