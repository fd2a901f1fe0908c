import { useState } from 'react'
import { prefersReducedMotion } from '../platform/prefersReducedMotion.ts'

/** The system's reduced-motion setting when the component mounted. */
export const useReducedMotionSnapshot = () => useState(prefersReducedMotion)[0]
