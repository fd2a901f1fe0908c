import { useEffect, useState } from 'react'
import type { CompanionAward } from '../../contracts/companion/companion.ts'
import type { CompanionFeedback } from '../CompanionProvider.tsx'
import { hasEvolved } from '../state/hasEvolved.ts'
import { useShownCompanion } from '../state/useShownCompanion.ts'
import { useCompanion } from '../useCompanion.ts'
import { EvolutionCelebration } from './EvolutionCelebration.tsx'
import { playEvolutionChord, resumeCompanionAudio } from './sounds.ts'
import { useQuietMoment } from './useQuietMoment.ts'

/** The last celebrated award. Not in the state, which is lost on pages without this component. */
let celebratedId: string | undefined

/** Celebrates each new form once, without interrupting the user. */
export function Celebrations() {
  const companion = useShownCompanion()
  const { feedback } = useCompanion()
  /** The last award that led to a new form. Newer awards may exist. */
  const [evolution, setEvolution] = useState<CompanionAward>()
  const [isShown, setShown] = useState(false)
  const [seen, setSeen] = useState<CompanionFeedback>()
  if (feedback && feedback !== seen) {
    setSeen(feedback)
    if (companion?.animationsEnabled && hasEvolved(feedback.award)) setEvolution(feedback.award)
  }

  useAudioUnlock(companion?.soundEnabled === true)
  const isDue = evolution !== undefined && evolution.id !== celebratedId
  useQuietMoment(isDue, () => {
    celebratedId = evolution?.id
    setShown(true)
    playEvolutionChord(companion?.soundEnabled === true)
  })

  if (!isShown || !companion || !evolution) return null
  return (
    <EvolutionCelebration
      key={evolution.id}
      {...companion}
      isComplete={evolution.completed}
      onClose={() => setShown(false)}
    />
  )
}

/** Browsers block sound until the first click or key. */
function useAudioUnlock(isSoundOn: boolean) {
  useEffect(() => {
    if (!isSoundOn) return
    const once = { once: true, capture: true }
    window.addEventListener('click', resumeCompanionAudio, once)
    window.addEventListener('keydown', resumeCompanionAudio, once)
    return () => {
      window.removeEventListener('click', resumeCompanionAudio, once)
      window.removeEventListener('keydown', resumeCompanionAudio, once)
    }
  }, [isSoundOn])
}
