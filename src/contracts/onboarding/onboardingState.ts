/** The steps of the guided tour, in their order. "welcome" comes before them. */
export const tourSteps = [
  'homepage',
  'homepage-content',
  'companions',
  'return-home',
  'quenzo-note',
  'random-walk',
  'publish',
  'resources',
  'todo',
  'complete',
] as const
export type TourStep = (typeof tourSteps)[number]

/** How far a user has come in the guided tour. */
export interface OnboardingState {
  /** The tour is to run now. */
  shouldStart: boolean
  /** "welcome" or one of the steps. */
  step: string
  /** Whether the floating assistant shows while the tour doesn't run. */
  showMascot: boolean
  version: number
  /** The name of the user's blog, if others can read a post there. */
  username?: string
  /** The note that shows publishing. */
  publishedNoteId?: string
  todoNoteId?: string
  /** "publish" while that note is not on the blog. */
  demoMode: 'publish' | 'unpublish'
}
