import { useState } from 'react'
import { mediaQuery } from '../platform/useMediaQuery.ts'

const reducedMotion = mediaQuery('(prefers-reduced-motion)')

/** The system's reduced-motion setting when the component mounted. */
export const useReducedMotionSnapshot = () => useState(reducedMotion.matches)[0]
