import type { Generated } from 'kysely'
import type { FeatureCategory, RoadmapStage } from '../../src/contracts/feedback/featureRequest.ts'
import type { Flag } from '../database/columns.ts'

/** A reported bug or translation error. */
interface BugReportTable {
  id: Generated<number>
  ownerId: string
  /** The id that the client gave it. */
  sentAs: string | null
  message: string
  url: string | null
  userAgent: string | null
  logsJson: string
  createdAt: number
}

/** A feature request. */
interface FeatureRequestTable {
  id: string
  ownerId: string
  title: string
  description: string
  category: FeatureCategory
  roadmapStatus: RoadmapStage | null
  /** When it was added to the roadmap. */
  stagedAt: number | null
  hidden: Flag
  createdAt: number
}

interface FeatureVoteTable {
  requestId: string
  ownerId: string
  value: 1 | -1
}

interface FeatureImageTable {
  requestId: string
  fileId: string
  position: number
}

interface FeatureCommentTable {
  id: string
  requestId: string
  ownerId: string
  body: string
  createdAt: number
}

export interface FeedbackTables {
  bugReport: BugReportTable
  featureRequest: FeatureRequestTable
  featureVote: FeatureVoteTable
  featureImage: FeatureImageTable
  featureComment: FeatureCommentTable
}
