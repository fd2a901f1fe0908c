import type { OnboardingState, TourStep } from '../../contracts/onboarding/onboardingState.ts'

interface StepPlace {
  /** The page that the step opens. Without one it stays where the tour is. */
  route?: string
  /** Selectors of what it lights. The first that finds something counts. */
  targets?: readonly string[]
}

const marked = (name: string) => `[data-onboarding-target="${name}"]`

const noteCard = (id = '') => [`[data-note-card-id="${CSS.escape(id)}"]`, '[data-note-card-id]']

/** Where a step takes place. */
export function placeOfStep(
  step: string,
  { publishedNoteId, todoNoteId }: Pick<OnboardingState, 'publishedNoteId' | 'todoNoteId'>,
  isMenuOpen: boolean,
): StepPlace {
  const places: Record<TourStep, StepPlace> = {
    homepage: { targets: [marked(isMenuOpen ? 'homepage-link' : 'personal-homepage')] },
    // In a frame above the application: a public page is a document of its own, without the tour.
    'homepage-content': { targets: ['.public-blog-posts article'] },
    companions: { route: '/', targets: [marked('companions-dialog')] },
    'return-home': { route: '/' },
    'quenzo-note': { route: '/notes', targets: [marked('notes-nav')] },
    'random-walk': { targets: [marked('random-walk')] },
    publish: { route: '/notes', targets: noteCard(publishedNoteId) },
    resources: { route: '/resources', targets: [marked('resource-upload')] },
    todo: { route: '/', targets: noteCard(todoNoteId) },
    complete: {},
  }
  return Object.entries(places).find(([name]) => name === step)?.[1] ?? {}
}
