import type { FeatureCategory, FeatureRequestImage } from '../../contracts/feedback/featureRequest.ts'
import type { Attempt } from '../../transport/attempts.ts'
import type { FeatureRequestFilters } from './featureRequestQueries.ts'

export interface RequestDraft {
  /** How it was sent last. The service may have it, though no answer came. */
  attempt?: Attempt
  title: string
  description: string
  category: FeatureCategory
  images: FeatureRequestImage[]
}

/** Kept outside the dialog: an accidental click beside it would reset the board. */
export interface BoardState {
  tab: 'all' | 'roadmap'
  /** The list, the form for a new request, or the request with this id. */
  view: 'list' | 'submit' | { id: string }
  filters: FeatureRequestFilters
}

export const firstBoardState: BoardState = {
  tab: 'all',
  view: 'list',
  filters: { sort: 'newest', page: 0 },
}
