import type { Dispatch, SetStateAction } from 'react'
import type { FeatureCategory, FeatureRequestImage } from '../../contracts/feedback/featureRequest.ts'
import type { FeatureRequestFilters } from './featureRequestQueries.ts'

/** A request that is being written. */
export interface RequestDraft {
  title: string
  description: string
  category: FeatureCategory
  images: FeatureRequestImage[]
}

export const emptyDraft: RequestDraft = { title: '', description: '', category: 'ENHANCEMENT', images: [] }

/** The draft outlives the dialog: words that were not published wait for the next opening. */
export interface DraftProps {
  draft: RequestDraft
  onDraft: Dispatch<SetStateAction<RequestDraft>>
}

/** What the board shows. It outlives the dialog, so that a press beside it does not lose the place. */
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
