import { createContext, type RefObject, use } from 'react'

/** State and actions shared by the composer's menus and buttons. */
export interface Composer {
  /** The button for attachments, if possible: files for a local agent, or pictures for a model with vision. */
  attachable?: { icon: string; text: string }
  hasThinking: boolean
  canSearchWeb: boolean
  /** Opens the browser's file picker. */
  pickFiles: () => void
  submit: () => void
  /** The field for the question. */
  text: RefObject<HTMLTextAreaElement | null>
  openHistory: () => void
  openSettings: () => void
}

export const ComposerContext = createContext<Composer | undefined>(undefined)

export function useComposer(): Composer {
  const composer = use(ComposerContext)
  if (!composer) throw new Error('Only for parts of the composer')
  return composer
}
