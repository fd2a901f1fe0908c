import type { Flag } from '../database/columns.ts'

interface OnboardingTable {
  ownerId: string
  step: string
  isRunning: Flag
  publishedNoteId: string | null
  todoNoteId: string | null
}

/** One row: accounts that are older count as having finished the tour. */
interface TourStartTable {
  time: number
}

export interface OnboardingTables {
  onboarding: OnboardingTable
  tourStart: TourStartTable
}
