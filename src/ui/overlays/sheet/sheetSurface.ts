import { phonePlatform } from '../../../platform/phoneShell.ts'

const defaultCompactHeight = 148
/** Where the phone does not tell how far its status bar reaches. */
const iosStatusBar = 52

const dragging = 'data-mobile-editor-sheet-dragging'
const settling = 'data-mobile-editor-sheet-settling'

/** A finger holds the sheet, it moves by itself, or it rests where its stylesheet has it. */
export function markSheet(surface: HTMLElement, state: 'dragging' | 'settling' | 'resting') {
  surface.toggleAttribute(dragging, state === 'dragging')
  surface.toggleAttribute(settling, state === 'settling')
}

export const isSheetAnimating = (surface: HTMLElement): boolean =>
  surface.hasAttribute(dragging) || surface.hasAttribute(settling)

/** Lets the stylesheet have the sheet again. */
export function restSheet(surface: HTMLElement) {
  markSheet(surface, 'resting')
  surface.style.transform = ''
}

/** How far down the sheet is, also in the middle of a movement. */
export const sheetPlace = (surface: HTMLElement): number =>
  new DOMMatrixReadOnly(getComputedStyle(surface).transform).m42

const pixels = (value: string): number => Math.max(0, Number.parseFloat(value) || 0)

export const compactHeightOf = (surface?: HTMLElement | null): number =>
  (surface && pixels(getComputedStyle(surface).getPropertyValue('--mobile-editor-compact-height'))) ||
  defaultCompactHeight

/** Pixels that an expanded sheet leaves free for the status bar. */
export function sheetSafeTop(surface: HTMLElement): number {
  // Only a length that is in use tells what the device's insets come to.
  const probe = document.createElement('div')
  probe.style.cssText =
    'position: absolute; visibility: hidden; top: var(--mobile-fluid-sheet-safe-top, env(safe-area-inset-top))'
  surface.append(probe)
  const top = pixels(getComputedStyle(probe).top)
  probe.remove()
  return top || (phonePlatform() === 'ios' ? iosStatusBar : 0)
}
