import type { FeatureRequestViewer } from '../../src/contracts/feedback/featureRequest.ts'
import { featureRequestInputs } from '../../src/contracts/feedback/feedbackInputs.ts'
import { isAdministrator } from '../accounts/administrators.ts'
import { administerRequest, createRequest, deleteRequest, vote } from '../feedback/changeFeatureRequests.ts'
import { createComment, deleteComment, listComments } from '../feedback/featureComments.ts'
import { listRequests, readRequest, readRoadmap } from '../feedback/readFeatureRequests.ts'
import { adminProcedure, procedure, router, usesReserve } from '../rpc.ts'

/** Feature requests. */
export const featureRequestRouter = router({
  viewer: procedure.query(
    async ({ ctx }): Promise<FeatureRequestViewer> => ({
      isAdmin: await isAdministrator(ctx.database, ctx.userId),
      voteWeight: 1,
    }),
  ),
  list: procedure.input(featureRequestInputs.list).query(({ ctx, input }) => listRequests(ctx, input)),
  roadmap: procedure.query(({ ctx }) => readRoadmap(ctx)),
  detail: procedure.input(featureRequestInputs.detail).query(({ ctx, input }) => readRequest(ctx, input.id)),

  create: procedure
    .input(featureRequestInputs.create)
    .mutation(({ ctx, input }) => createRequest(ctx, input)),
  vote: procedure.input(featureRequestInputs.vote).mutation(({ ctx, input }) => vote(ctx, input)),
  delete: procedure
    .use(usesReserve)
    .input(featureRequestInputs.delete)
    .mutation(({ ctx, input }) => deleteRequest(ctx, input.id, ctx.userId)),
  adminUpdate: adminProcedure
    .input(featureRequestInputs.adminUpdate)
    .mutation(({ ctx, input }) => administerRequest(ctx, input)),
  adminDelete: adminProcedure
    .use(usesReserve)
    .input(featureRequestInputs.adminDelete)
    .mutation(({ ctx, input }) => deleteRequest(ctx, input.id)),

  comments: router({
    list: procedure
      .input(featureRequestInputs.commentList)
      .query(({ ctx, input }) => listComments(ctx, input.featureRequestId)),
    create: procedure
      .input(featureRequestInputs.createComment)
      .mutation(({ ctx, input }) => createComment(ctx, input)),
    delete: procedure
      .use(usesReserve)
      .input(featureRequestInputs.deleteComment)
      .mutation(({ ctx, input }) => deleteComment(ctx, input.id)),
  }),
})
