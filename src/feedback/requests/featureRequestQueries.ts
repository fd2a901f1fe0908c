import { useQuery } from '@tanstack/react-query'
import type { FeatureCategory } from '../../contracts/feedback/featureRequest.ts'
import { useApi } from '../../transport/api.tsx'

export type FeatureRequestSort = 'newest' | 'score' | 'comments'

export interface FeatureRequestFilters {
  sort: FeatureRequestSort
  page: number
  /** Undefined for all categories. */
  category?: FeatureCategory
}

const pageSize = 20

export const useFeatureRequestViewer = () => useQuery(useApi().featureRequest.viewer.queryOptions())

export const useFeatureRequestList = (filters: FeatureRequestFilters) =>
  useQuery(
    useApi().featureRequest.list.queryOptions(
      { ...filters, limit: pageSize },
      { placeholderData: (page) => page },
    ),
  )

export const useFeatureRequestRoadmap = () => useQuery(useApi().featureRequest.roadmap.queryOptions())

export const useFeatureRequestDetail = (id: string) =>
  useQuery(useApi().featureRequest.detail.queryOptions({ id }))

export const useFeatureRequestComments = (featureRequestId: string) =>
  useQuery(useApi().featureRequest.comments.list.queryOptions({ featureRequestId }))
