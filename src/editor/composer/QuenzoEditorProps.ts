import type { ReactNode } from 'react'

/** Where a composer stands, and what surrounds its text there. */
export interface ComposerPlace {
  isInDialog?: boolean
  /** The editor of a whole document: its actions stand above the text. */
  showTopToolbar?: boolean
  /** Leaves out the buttons that act on the note beside its text. */
  hiddenToolbar?: boolean
  autoFocus?: boolean
  /** Whether it fills the screen, where its host decides. */
  fullscreen?: boolean
  onFullscreenChange?: (fullscreen: boolean) => void
  onDismiss?: () => void
  /** Buttons of the host, above the text. */
  topActions?: ReactNode
  readOnly?: boolean
  /** Looks as if people could write, and lets them a moment later: the host still reads the newest text. */
  isWaiting?: boolean
  /** Leads from reading to editing. */
  onEnterEdit?: () => void
  /** Follows the text, and scrolls with it. */
  afterContent?: ReactNode
}

export interface InitialData {
  text?: string
  file?: File
}

export interface QuenzoEditorProps extends ComposerPlace {
  /** "edit" is for the selected note (`curSelectedNote`), as it is when the composer opens. */
  mode: 'create' | 'edit'
  /** A new note is on its way, or a changed one saved. */
  onSended?: () => void
  initialData?: InitialData
  /** Where the caret stands in the draft, for a composer that takes over from a plain field in which somebody writes. */
  caret?: number
  /** After creating, the page stays where it is. Otherwise it shows the list that the note went to. */
  stayOnPage?: boolean
}
