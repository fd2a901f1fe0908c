import type { Look } from '../motion/AnimatedNumber.ts'

/** For the drawer and for the page beside it. At rest nothing is moved: fixed parts of the page stay fixed to the window. */
export const movedByDrawer: Look = (offset) => ({
  transform: offset === 0 ? 'none' : `translateX(${offset}px)`,
})

export const dimmedByDrawer: Look = (offset) => ({ opacity: `${Math.min(offset / 320, 1) * 0.18}` })
