import { createContext, type ReactNode, useMemo, useState } from 'react'
import type { CompanionAward } from '../contracts/companion/companion.ts'

/** A message of the tour, shown at the top of the dialog. */
export interface CompanionGuide {
  message: string
  /** Called when the user continues the tour or closes the dialog. */
  onContinue?: () => void
}

export interface CompanionFeedback {
  /** Counts from 1. */
  sequence: number
  /** The sum of all new awards. */
  points: number
  /** The award that led to a new form, otherwise the newest. */
  award: CompanionAward
}

interface Shared {
  /** Undefined while it is closed. */
  dialog: { guide?: CompanionGuide } | undefined
  setDialog: (dialog: Shared['dialog']) => void
  feedback: CompanionFeedback | undefined
  setFeedback: (next: (last?: CompanionFeedback) => CompanionFeedback) => void
}

export const CompanionContext = createContext<Shared | undefined>(undefined)

/** Shared state of the companion's screens. Keep it small: it loads before the first notes, the screens load later. */
export function CompanionProvider({ children }: { children: ReactNode }) {
  const [dialog, setDialog] = useState<Shared['dialog']>()
  const [feedback, setFeedback] = useState<CompanionFeedback>()
  const shared = useMemo(() => ({ dialog, setDialog, feedback, setFeedback }), [dialog, feedback])
  return <CompanionContext value={shared}>{children}</CompanionContext>
}
