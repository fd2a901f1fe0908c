import { watchPhoneKeyboard } from '../../platform/phoneKeyboard.ts'
import { phonePlatform } from '../../platform/phoneShell.ts'

function show(inset: number) {
  const { style } = document.documentElement
  style.setProperty('--keyboard-inset', `${inset}px`)
  style.setProperty('--keyboard-center-offset', `${Math.round(inset / 2)}px`)
}

/** The iOS application resizes its page a moment later than its keyboard moves; the styles bridge that moment. */
function showBridged(height: number) {
  const { documentElement } = document
  documentElement.toggleAttribute('data-ios-keyboard-bridge', height > 0)
  documentElement.toggleAttribute('data-ios-keyboard-resize-pending', height > 1)
  show(Math.round(height))
}

/** Less than a pixel comes from rounding, not from a keyboard. */
function coveredBelow({ height, offsetTop }: VisualViewport): number {
  const covered = window.innerHeight - height - offsetTop
  return covered <= 1 ? 0 : Math.round(covered)
}

function watchViewport(viewport: VisualViewport) {
  let frame = 0
  const update = () => {
    frame ||= requestAnimationFrame(() => {
      frame = 0
      show(coveredBelow(viewport))
    })
  }
  show(coveredBelow(viewport))
  viewport.addEventListener('resize', update)
  viewport.addEventListener('scroll', update)
  return () => {
    cancelAnimationFrame(frame)
    viewport.removeEventListener('resize', update)
    viewport.removeEventListener('scroll', update)
  }
}

/**
 * Keeps `--keyboard-inset` at what the on-screen keyboard covers of the page: bars at the bottom would vanish behind
 * it. Answers the function that ends this.
 */
export function installKeyboardInset(): () => void {
  showBridged(0)
  const { visualViewport } = window
  if (!visualViewport) return () => {}
  const end = phonePlatform() === 'ios' ? watchPhoneKeyboard(showBridged) : watchViewport(visualViewport)
  return () => {
    end()
    showBridged(0)
  }
}
