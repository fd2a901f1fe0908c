import { mediaQuery } from './useMediaQuery.ts'

/** Whether people have asked their system for less motion. Reads the setting as it is now. */
export const prefersReducedMotion = mediaQuery('(prefers-reduced-motion: reduce)').matches
