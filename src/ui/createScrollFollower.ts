/** Milliseconds and pixels. */
const firstFrame = 16
const timeConstant = 90
const topSpeed = 1.25
const snapDistance = 0.99
const longestFrame = 32

interface Frames {
  requestFrame?: (step: (time: number) => void) => number
  cancelFrame?: (frame: number) => void
}

interface FollowOptions {
  /** Without easing. */
  immediate?: boolean
  /** The wanted offset; without it the bottom. */
  targetScrollTop?: (element: HTMLElement) => number
}

/** Keeps the end of a growing text in view, at a speed that readers can follow. */
export function createScrollFollower({
  requestFrame = (step) => requestAnimationFrame(step),
  cancelFrame = (frame) => cancelAnimationFrame(frame),
}: Frames = {}) {
  let followed: HTMLElement | undefined
  let targetOf: FollowOptions['targetScrollTop']
  let frame: number | undefined
  let lastFrame: number | undefined

  function targetIn(element: HTMLElement): number {
    const end = Math.max(0, element.scrollHeight - element.clientHeight)
    return Math.min(end, Math.max(0, targetOf?.(element) ?? end))
  }

  function step(time: number) {
    frame = undefined
    if (!followed) return
    const target = targetIn(followed)
    const distance = target - followed.scrollTop
    if (Math.abs(distance) <= snapDistance) {
      followed.scrollTop = target
      lastFrame = undefined
      return
    }
    const elapsed =
      lastFrame === undefined ? firstFrame : Math.min(longestFrame, Math.max(1, time - lastFrame))
    lastFrame = time
    const left = Math.abs(distance)
    const eased = Math.min(left * (1 - Math.exp(-elapsed / timeConstant)), elapsed * topSpeed)
    // Browsers keep whole pixels: a shorter step would be none, for ever.
    followed.scrollTop += Math.sign(distance) * Math.min(left, Math.max(1, eased))
    frame = requestFrame(step)
  }

  function stop() {
    if (frame !== undefined) cancelFrame(frame)
    frame = undefined
    lastFrame = undefined
  }

  return {
    follow(element: HTMLElement, { immediate = false, targetScrollTop }: FollowOptions = {}) {
      followed = element
      targetOf = targetScrollTop
      if (immediate) {
        stop()
        element.scrollTop = targetIn(element)
      } else frame ??= requestFrame(step)
    },
    cancel() {
      stop()
      followed = undefined
      targetOf = undefined
    },
    isRunning: () => frame !== undefined,
  }
}
