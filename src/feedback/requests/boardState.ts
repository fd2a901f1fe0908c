import type { FeatureCategory, FeatureRequestImage } from '../../contracts/featureRequest.ts'
import type { FeatureRequestFilters } from './featureRequestQueries.ts'

/** A request that is being written. */
export interface RequestDraft {
  title: string
  description: string
  category: FeatureCategory
  images: FeatureRequestImage[]
}

export const emptyDraft: RequestDraft = { title: '', description: '', category: 'ENHANCEMENT', images: [] }

/** What the board shows. It outlives the dialog, so that a press beside it loses neither place nor words. */
export interface BoardState {
  tab: 'all' | 'roadmap'
  /** The list, the form for a new request, or the request with this id. */
  view: 'list' | 'submit' | { id: string }
  filters: FeatureRequestFilters
  draft: RequestDraft
}

export const firstBoardState: BoardState = {
  tab: 'all',
  view: 'list',
  filters: { sort: 'newest', page: 0 },
  draft: emptyDraft,
}
