import { hubInputs } from '../../src/contracts/publishing/hubInputs.ts'
import { followSite, listFollowedSites, unfollowSite } from '../publishing/hub/followedSites.ts'
import { listPublicNotes } from '../publishing/hub/publicNotes.ts'
import { procedure, router } from '../rpc.ts'

export const hubRouter = router({
  notes: procedure.input(hubInputs.notes).query(({ ctx, input }) => listPublicNotes(ctx, input)),
  followedSites: procedure.query(({ ctx }) => listFollowedSites(ctx.database, ctx.userId)),

  follow: procedure
    .input(hubInputs.follow)
    .mutation(({ ctx, input }) => followSite(ctx.database, ctx.userId, input.siteUrl)),

  unfollow: procedure
    .input(hubInputs.unfollow)
    .mutation(({ ctx, input }) => unfollowSite(ctx.database, ctx.userId, input.siteUrl)),
})
