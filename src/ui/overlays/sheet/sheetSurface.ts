import { phonePlatform } from '../../../platform/phoneShell.ts'

const defaultCompactHeight = 148
/** The height of the iOS status bar, if the safe area is unknown. */
const iosStatusBar = 52

const dragging = 'data-mobile-editor-sheet-dragging'
const settling = 'data-mobile-editor-sheet-settling'

export function setSheetState(surface: HTMLElement, state: 'dragging' | 'settling' | 'resting') {
  surface.toggleAttribute(dragging, state === 'dragging')
  surface.toggleAttribute(settling, state === 'settling')
}

export const isSheetAnimating = (surface: HTMLElement): boolean =>
  surface.hasAttribute(dragging) || surface.hasAttribute(settling)

/** Returns the sheet to the position that its stylesheet defines. */
export function resetSheet(surface: HTMLElement) {
  setSheetState(surface, 'resting')
  surface.style.transform = ''
}

/** How far down the sheet is in pixels, also during an animation. */
export const sheetOffset = (surface: HTMLElement): number =>
  new DOMMatrixReadOnly(getComputedStyle(surface).transform).m42

const pixels = (value: string): number => Math.max(0, Number.parseFloat(value) || 0)

export const compactHeightOf = (surface?: HTMLElement | null): number =>
  (surface && pixels(getComputedStyle(surface).getPropertyValue('--mobile-editor-compact-height'))) ||
  defaultCompactHeight

/** The space above an expanded sheet for the status bar, in pixels. */
export function sheetSafeTop(surface: HTMLElement): number {
  // Custom properties and `env()` are only resolved to pixels when a property uses them.
  const probe = document.createElement('div')
  probe.style.cssText =
    'position: absolute; visibility: hidden; top: var(--mobile-fluid-sheet-safe-top, env(safe-area-inset-top))'
  surface.append(probe)
  const top = pixels(getComputedStyle(probe).top)
  probe.remove()
  return top || (phonePlatform() === 'ios' ? iosStatusBar : 0)
}
