import { phonePlatform, watchPhoneKeyboard } from '../../platform/phoneShell.ts'

/**
 * Sets `--keyboard-inset` to the height of the on-screen keyboard, which would cover bars at the bottom of the page.
 * Returns a cleanup function.
 */
export function installKeyboardInset(): () => void {
  setNativeInset(0)
  const { visualViewport } = window
  if (!visualViewport) return () => {}
  const unsubscribe =
    phonePlatform() === 'ios' ? watchPhoneKeyboard(setNativeInset) : watchViewport(visualViewport)
  return () => {
    unsubscribe()
    setNativeInset(0)
  }
}

function watchViewport(viewport: VisualViewport) {
  let frame = 0
  const update = () => {
    frame ||= requestAnimationFrame(() => {
      frame = 0
      setInset(coveredHeight(viewport))
    })
  }
  setInset(coveredHeight(viewport))
  viewport.addEventListener('resize', update)
  viewport.addEventListener('scroll', update)
  return () => {
    cancelAnimationFrame(frame)
    viewport.removeEventListener('resize', update)
    viewport.removeEventListener('scroll', update)
  }
}

function coveredHeight({ height, offsetTop }: VisualViewport): number {
  const covered = window.innerHeight - height - offsetTop
  // A single pixel is a rounding error.
  return covered <= 1 ? 0 : Math.round(covered)
}

/** The iOS application resizes the page shortly after the keyboard has moved. The attributes style the time between. */
function setNativeInset(height: number) {
  const { documentElement } = document
  documentElement.toggleAttribute('data-ios-keyboard-bridge', height > 0)
  documentElement.toggleAttribute('data-ios-keyboard-resize-pending', height > 1)
  setInset(Math.round(height))
}

function setInset(inset: number) {
  const { style } = document.documentElement
  style.setProperty('--keyboard-inset', `${inset}px`)
  style.setProperty('--keyboard-center-offset', `${Math.round(inset / 2)}px`)
}
