import type { ComposerMode } from '../EditorStore.ts'

interface FramePlace {
  mode: ComposerMode
  isWide: boolean
  isInDialog: boolean
  /** Given where the host decides. */
  fullscreen?: boolean
  /** What the composer decided itself. */
  isFullscreen: boolean
  showTopToolbar: boolean
}

/**
 * What an editor looks like: a card on a page, plain inside a dialog, a phone's sheet, or a page of its own. A document
 * has its actions above the text.
 */
export interface FrameShape {
  kind: 'card' | 'dialog' | 'sheet' | 'page'
  /** It fills the screen. */
  isFull: boolean
  isDocument: boolean
}

export function frameShape(place: FramePlace): FrameShape {
  const { mode, isWide, isInDialog, fullscreen, isFullscreen, showTopToolbar } = place
  const isFull = fullscreen ?? isFullscreen
  const isDocument = mode === 'edit' && showTopToolbar
  const isHosted = fullscreen !== undefined || isInDialog
  if (isHosted && !isWide) return { kind: 'sheet', isFull, isDocument }
  if (isFull) return { kind: 'page', isFull, isDocument }
  return { kind: isHosted ? 'dialog' : 'card', isFull, isDocument }
}
