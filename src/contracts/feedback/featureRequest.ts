import type { Time } from '../notes/note.ts'

export const featureCategories = [
  'ENHANCEMENT',
  'EDITOR_NOTES',
  'AI',
  'SHARING_COLLABORATION',
  'MOBILE',
  'INTEGRATIONS_PLUGINS',
  'OTHER',
] as const

export type FeatureCategory = (typeof featureCategories)[number]

/** In the order of the roadmap's columns. */
export const roadmapStages = ['CONSIDERING', 'PLANNED', 'IN_PROGRESS', 'COMPLETED'] as const

export type RoadmapStage = (typeof roadmapStages)[number]

/** Pictures that one request may have. */
export const maxFeatureImages = 3

export interface FeatureRequestAuthor {
  name: string
  image: string | null
}

export interface FeatureRequestImage {
  id: string
  name: string
  /** A path on the API origin. */
  url: string
}

/** A feature request. */
export interface FeatureRequest {
  id: string
  title: string
  description: string
  category: FeatureCategory
  /** Null while it is not on the roadmap. */
  roadmapStatus: RoadmapStage | null
  score: number
  upvoteCount: number
  downvoteCount: number
  viewerVote: 1 | -1 | 0 | null
  commentCount: number
  images: FeatureRequestImage[]
  author: FeatureRequestAuthor
  /** Whether the user may delete it. */
  canEdit: boolean
  createdAt: Time
}

export interface FeatureRequestPage {
  items: FeatureRequest[]
  hasMore: boolean
}

export interface FeatureRequestComment {
  id: string
  body: string
  author: FeatureRequestAuthor
  canDelete: boolean
}

export interface FeatureRequestViewer {
  /** Whether the user may place requests on the roadmap, hide them and delete any. */
  isAdmin: boolean
  /** How much one vote of the user counts. */
  voteWeight: number
}
