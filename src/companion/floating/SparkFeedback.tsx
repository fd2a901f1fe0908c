import { useEffect, useEffectEvent, useState } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import type { CompanionFeedback } from '../CompanionProvider.tsx'
import { playAwardChime } from './sounds.ts'

interface SparkFeedbackProps {
  feedback?: CompanionFeedback
  soundEnabled: boolean
}

/** Milliseconds. */
const visibleFor = 1250

/** Not in the state: remounting the companion must not show the same feedback again. */
let lastShown: CompanionFeedback | undefined

/** Shows new Sparks above the companion, and adds up those that are earned while it is visible. */
export function SparkFeedback({ feedback, soundEnabled }: SparkFeedbackProps) {
  const [{ isVisible, total }, setBubble] = useState({ isVisible: false, total: 0 })
  const show = useEffectEvent((points: number) => {
    setBubble({ isVisible: true, total: isVisible ? total + points : points })
    playAwardChime(soundEnabled)
  })
  useEffect(() => {
    if (!feedback || feedback === lastShown) return
    lastShown = feedback
    show(feedback.points)
  }, [feedback])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each feedback restarts the timer
  useEffect(() => {
    if (!isVisible) return
    const timer = setTimeout(() => setBubble((bubble) => ({ ...bubble, isVisible: false })), visibleFor)
    return () => clearTimeout(timer)
  }, [isVisible, feedback])

  return (
    <span aria-hidden className={classes('companion-spark-feedback', isVisible && 'is-visible')}>
      +{total}
    </span>
  )
}
