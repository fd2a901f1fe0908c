import type { ComposerMode } from '../ComposerFiles.ts'

interface FrameState {
  mode: ComposerMode
  isWide: boolean
  isInDialog: boolean
  /** Set if the parent controls it. */
  fullscreen?: boolean
  /** The composer's own state, used otherwise. */
  isFullscreen: boolean
  showTopToolbar: boolean
}

/** The layout of a composer: a card in a page, the content of a dialog, a bottom sheet on phones, or a full page. */
export interface FrameShape {
  kind: 'card' | 'dialog' | 'sheet' | 'page'
  isFull: boolean
  /** The actions are above the text. */
  isDocument: boolean
}

export function frameShape(state: FrameState): FrameShape {
  const { mode, isWide, isInDialog, fullscreen, isFullscreen, showTopToolbar } = state
  const isFull = fullscreen ?? isFullscreen
  const isDocument = mode === 'edit' && showTopToolbar
  const isInOverlay = fullscreen !== undefined || isInDialog
  if (isInOverlay && !isWide) return { kind: 'sheet', isFull, isDocument }
  if (isFull) return { kind: 'page', isFull, isDocument }
  return { kind: isInOverlay ? 'dialog' : 'card', isFull, isDocument }
}
