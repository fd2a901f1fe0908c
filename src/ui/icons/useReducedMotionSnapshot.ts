import { useState } from 'react'
import { mediaQuery } from '../../platform/mediaQuery.ts'

const reducedMotion = mediaQuery('(prefers-reduced-motion)')

/** Whether the system asks for less motion, as it was when the component mounted. */
export const useReducedMotionSnapshot = () => useState(reducedMotion.matches)[0]
