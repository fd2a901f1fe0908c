import { type QueryClient, type UseMutationOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'
import { deletion } from '../../transport/deletion.ts'
import {
  applyFeatureRequestUpdate,
  patchFeatureRequest,
  removeFeatureRequest,
} from './featureRequestCache.ts'
import { forgetPublished } from './requestDraft.ts'

type Api = ReturnType<typeof useApi>

/** A mutation of the board. `store` updates the cache after a success. */
export function useFeatureRequestMutation<Answer, Failure, Input>(
  choose: (featureRequest: Api['featureRequest']) => UseMutationOptions<Answer, Failure, Input>,
  store: (queryClient: QueryClient, api: Api, answer: Answer, input: Input) => void,
) {
  const api = useApi()
  const queryClient = useQueryClient()
  return useMutation({
    ...choose(api.featureRequest),
    onSuccess: (answer, input) => store(queryClient, api, answer, input),
  })
}

const markListsStale = (queryClient: QueryClient, { featureRequest }: Api) =>
  queryClient.invalidateQueries({ queryKey: featureRequest.list.pathKey() })

export const useCreateFeatureRequest = () =>
  useFeatureRequestMutation(
    // The form shows the error.
    ({ create }) => create.mutationOptions({ meta: { isQuiet: true } }),
    (queryClient, api, request) => {
      forgetPublished(request)
      applyFeatureRequestUpdate(queryClient, api, request)
      void markListsStale(queryClient, api)
    },
  )

export const useVoteFeatureRequest = () =>
  useFeatureRequestMutation(
    ({ vote }) => vote.mutationOptions(),
    (queryClient, api, fields, { id }) => {
      patchFeatureRequest(queryClient, api, id, fields)
      void markListsStale(queryClient, api)
      void queryClient.invalidateQueries({ queryKey: api.featureRequest.roadmap.pathKey() })
    },
  )

export const useAdminUpdateFeatureRequest = () =>
  useFeatureRequestMutation(
    ({ adminUpdate }) => adminUpdate.mutationOptions(),
    (queryClient, api, request, { id, hidden }) => {
      if (hidden) removeFeatureRequest(queryClient, api, id)
      else applyFeatureRequestUpdate(queryClient, api, request)
    },
  )

export const useDeleteFeatureRequest = () =>
  useFeatureRequestMutation(
    (featureRequest) => deletion(featureRequest.delete.mutationOptions()),
    (queryClient, api, _, { id }) => removeFeatureRequest(queryClient, api, id),
  )

export const useAdminDeleteFeatureRequest = () =>
  useFeatureRequestMutation(
    ({ adminDelete }) => deletion(adminDelete.mutationOptions()),
    (queryClient, api, _, { id }) => removeFeatureRequest(queryClient, api, id),
  )

function changeCommentCount(queryClient: QueryClient, api: Api, id: string, difference: 1 | -1) {
  const { commentCount = 0 } = queryClient.getQueryData(api.featureRequest.detail.queryKey({ id })) ?? {}
  patchFeatureRequest(queryClient, api, id, { commentCount: Math.max(0, commentCount + difference) })
}

export const useCreateFeatureRequestComment = () =>
  useFeatureRequestMutation(
    ({ comments }) => comments.create.mutationOptions(),
    (queryClient, api, comment, { featureRequestId }) => {
      const list = api.featureRequest.comments.list.queryKey({ featureRequestId })
      const known = queryClient.getQueryData(list) ?? []
      const others = known.filter(({ id }) => id !== comment.id)
      queryClient.setQueryData(list, [...others, comment])
      // If the list had failed to load, it now has only this comment.
      void queryClient.invalidateQueries({ queryKey: list })
      // Sent again after a lost answer, it may have been counted already.
      if (others.length === known.length) changeCommentCount(queryClient, api, featureRequestId, 1)
    },
  )

export const useDeleteFeatureRequestComment = (featureRequestId: string) =>
  useFeatureRequestMutation(
    ({ comments }) => deletion(comments.delete.mutationOptions()),
    (queryClient, api, _, { id }) => {
      const list = api.featureRequest.comments.list.queryKey({ featureRequestId })
      queryClient.setQueryData(list, (comments) => comments?.filter((comment) => comment.id !== id))
      changeCommentCount(queryClient, api, featureRequestId, -1)
    },
  )
