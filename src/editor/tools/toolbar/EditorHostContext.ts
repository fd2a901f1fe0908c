import { createContext, type ReactNode } from 'react'
import type { GeneratedImage } from '../../../transport/aiRequests.ts'

/** What can be done with the open note itself. */
export interface DocumentMenuActions {
  isTop: boolean
  isArchived: boolean
  toggleTop: () => void
  toggleArchive: () => void
  moveToTrash: () => void
  openShare?: () => void
  openHistory?: () => void
}

/** The picture that stands for the note in lists. */
export interface CoverImage {
  coverImageUrl: string | null
  setCoverImage: (address: string) => Promise<void>
}

/** What the composer around an editor offers to the toolbars and elements inside. */
export interface EditorHost extends Partial<CoverImage> {
  /** "quenz" for a new note. */
  variant: 'quenz' | 'note'
  /** In fullscreen on a wide screen. */
  expanded: boolean
  /** In a sheet or dialog, with places of its own for the toolbars. */
  contained: boolean
  /** Whether the user wants the AI at all. */
  hasAi: boolean
  /** The text can't be changed while it is being sent. */
  isLocked: boolean
  /** Null until the place is mounted. */
  toolbarPortal: HTMLElement | null
  /** In the bottom bar, on phones. */
  mobileToolbarPortal: HTMLElement | null
  fullscreenAction?: ReactNode
  /** The parent's buttons, if they are not part of `fullscreenAction`. */
  documentActions?: ReactNode
  /** The buttons for the note's type, tags and files. */
  appActions?: ReactNode
  documentMenuActions?: DocumentMenuActions
  /** Shows a picture among the user's files at the caret. Returns false if the editor is gone. */
  insertGeneratedImage?: (image: GeneratedImage) => boolean
  /** Adds files to the note, below its text. */
  attachFiles: (files: readonly File[]) => void
  /** Switches from reading to editing. */
  onEnterEdit?: () => void
}

/** Null for an editor without a composer. */
export const EditorHostContext = createContext<EditorHost | null>(null)
