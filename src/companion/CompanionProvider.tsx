import { createContext, type ReactNode, useMemo, useState } from 'react'
import type { CompanionAward } from '../contracts/companion/companion.ts'

/** Shown at the top of the dialog, for a tour that comes past. */
export interface CompanionGuide {
  message: string
  /** Called when people close the dialog. */
  onContinue?: () => void
}

export interface CompanionFeedback {
  /** Counts from 1. */
  sequence: number
  /** Of all new awards. */
  points: number
  /** The newest one. */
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

/** Loads before the first notes, so it only holds what the companion's screens share. They load later. */
export function CompanionProvider({ children }: { children: ReactNode }) {
  const [dialog, setDialog] = useState<Shared['dialog']>()
  const [feedback, setFeedback] = useState<CompanionFeedback>()
  const shared = useMemo(() => ({ dialog, setDialog, feedback, setFeedback }), [dialog, feedback])
  return <CompanionContext value={shared}>{children}</CompanionContext>
}
