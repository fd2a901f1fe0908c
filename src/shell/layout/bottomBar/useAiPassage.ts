import { useEffect, useState } from 'react'
import { useReducedMotionSnapshot } from '../../../ui/icons/useReducedMotionSnapshot.ts'

/** Milliseconds that the bar takes to turn into the assistant's dock, and back. */
const passageTime = 560

/** Where the bar is on its way between entries and dock. */
export function useAiPassage(isAiActive: boolean): 'entering' | 'active' | 'leaving' | 'idle' {
  const reducedMotion = useReducedMotionSnapshot()
  const [wasActive, setWasActive] = useState(isAiActive)
  const [isUnderWay, setUnderWay] = useState(false)
  if (wasActive !== isAiActive) {
    setWasActive(isAiActive)
    setUnderWay(!reducedMotion)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: who turns round on the way needs the whole time again
  useEffect(() => {
    if (!isUnderWay) return
    const timer = setTimeout(() => setUnderWay(false), passageTime)
    return () => clearTimeout(timer)
  }, [isUnderWay, isAiActive])

  if (isUnderWay) return isAiActive ? 'entering' : 'leaving'
  return isAiActive ? 'active' : 'idle'
}
