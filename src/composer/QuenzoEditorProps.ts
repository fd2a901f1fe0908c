import type { ReactNode } from 'react'
import type { LegacyNote } from '../contracts/notes/legacyNote.ts'
import type { Beginning } from '../editor/surface/caret/placeCaret.ts'
import type { CoverImage, DocumentMenuActions } from '../editor/tools/toolbar/EditorHostContext.ts'

/** The layout of a composer and the parts around its text. */
export interface ComposerFrameProps {
  isInDialog?: boolean
  /** Shows the actions above the text, for a whole document. */
  showTopToolbar?: boolean
  /** Hides the note's type, tags and files. */
  hiddenToolbar?: boolean
  autoFocus?: boolean
  /** Where the text opens. Otherwise the caret is behind it. */
  beginning?: Beginning
  /** Opens the recorder at once. */
  autoStartAudio?: boolean
  /** Controlled by the parent if set. */
  fullscreen?: boolean
  onFullscreenChange?: (fullscreen: boolean) => void
  onDismiss?: () => void
  /** Buttons of the parent, in the toolbar. */
  topActions?: ReactNode
  documentMenuActions?: DocumentMenuActions
  coverImage?: CoverImage
  readOnly?: boolean
  /** Switches from reading to editing. */
  onEnterEdit?: () => void
  /** Rendered after the text, and scrolls with it. */
  afterContent?: ReactNode
}

export interface InitialData {
  text?: string
  file?: File
}

export interface QuenzoEditorProps extends ComposerFrameProps {
  mode: 'create' | 'edit'
  /** The note to edit, as it is when the composer mounts. Otherwise the selected one (`curSelectedNote`). */
  note?: LegacyNote
  /** Whether `note` is the latest version. An older one says nothing about the drafts on this device. */
  isLatest?: boolean
  /** Called when a new note is being sent, or an edited one is saved. */
  onSended?: () => void
  initialData?: InitialData
  /** The caret offset in the draft, for a composer that replaces a focused textarea. */
  caret?: number
  /** Don't open the list of the new note after creating it. */
  stayOnPage?: boolean
}
