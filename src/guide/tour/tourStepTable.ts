import type { OnboardingState, TourStep } from '../../contracts/onboarding/onboardingState.ts'

interface StepPlace {
  /** The page that the step opens, unless it stays on the current one. */
  route?: string
  /** Selectors for the highlighted element. The first match is used. */
  targets?: readonly string[]
}

const marked = (name: string) => `[data-onboarding-target="${name}"]`

const noteCard = (id = '') => [`[data-note-card-id="${CSS.escape(id)}"]`, '[data-note-card-id]']

/** Returns a step's page and its highlighted element. */
export function placeOfStep(
  step: string,
  { publishedNoteId, todoNoteId }: Pick<OnboardingState, 'publishedNoteId' | 'todoNoteId'>,
  isMenuOpen: boolean,
): StepPlace {
  const places: Record<TourStep, StepPlace> = {
    homepage: { targets: [marked(isMenuOpen ? 'homepage-link' : 'personal-homepage')] },
    // Shown in a frame above the application: the public page is a separate document, without the tour.
    'homepage-content': { targets: ['.public-blog-posts article'] },
    companions: { route: '/', targets: [marked('companions-dialog')] },
    'return-home': { route: '/' },
    'quenzo-note': { route: '/notes', targets: [marked('notes-nav')] },
    'random-walk': { targets: [marked('random-walk')] },
    publish: { route: '/notes', targets: noteCard(publishedNoteId) },
    resources: { route: '/resources', targets: [marked('resource-upload')] },
    todo: { route: '/', targets: noteCard(todoNoteId) },
    // Phones have no mascot on the page.
    complete: { targets: [marked('ai-nav')] },
  }
  return Object.entries(places).find(([name]) => name === step)?.[1] ?? {}
}
