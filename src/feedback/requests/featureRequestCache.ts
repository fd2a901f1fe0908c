import type { QueryClient } from '@tanstack/react-query'
import type { FeatureRequest, FeatureRequestPage } from '../../contracts/feedback/featureRequest.ts'
import type { useApi } from '../../transport/api.tsx'

type Api = ReturnType<typeof useApi>

/** Changes every cached list page and the cached roadmap. */
function changeLists(
  queryClient: QueryClient,
  { featureRequest }: Api,
  change: (items: FeatureRequest[]) => FeatureRequest[],
  changeRoadmap = change,
) {
  queryClient.setQueriesData<FeatureRequestPage>(
    { queryKey: featureRequest.list.pathKey() },
    (page) => page && { ...page, items: change(page.items) },
  )
  queryClient.setQueriesData<FeatureRequest[]>(
    { queryKey: featureRequest.roadmap.pathKey() },
    (roadmap) => roadmap && changeRoadmap(roadmap),
  )
}

/** Merges fields into every cached copy of a request. */
export function patchFeatureRequest(
  queryClient: QueryClient,
  api: Api,
  id: string,
  fields: Partial<FeatureRequest>,
) {
  queryClient.setQueryData(
    api.featureRequest.detail.queryKey({ id }),
    (request) => request && { ...request, ...fields },
  )
  changeLists(queryClient, api, (items) =>
    items.map((item) => (item.id === id ? { ...item, ...fields } : item)),
  )
}

export function removeFeatureRequest(queryClient: QueryClient, api: Api, id: string) {
  queryClient.removeQueries({ queryKey: api.featureRequest.detail.queryKey({ id }), exact: true })
  changeLists(queryClient, api, (items) => items.filter((item) => item.id !== id))
}

/** Writes a response to the cache. The roadmap lists the latest change first. */
export function applyFeatureRequestUpdate(queryClient: QueryClient, api: Api, answer: FeatureRequest) {
  const detail = api.featureRequest.detail.queryKey({ id: answer.id })
  const viewerVote = answer.viewerVote ?? queryClient.getQueryData(detail)?.viewerVote ?? null
  const request = { ...answer, viewerVote }
  queryClient.setQueryData(detail, request)
  changeLists(
    queryClient,
    api,
    (items) => items.map((item) => (item.id === request.id ? request : item)),
    (roadmap) => {
      const others = roadmap.filter((item) => item.id !== request.id)
      return request.roadmapStatus ? [request, ...others] : others
    },
  )
}
