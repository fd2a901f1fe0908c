import { blogInputs } from '../../src/contracts/publishing/blogInputs.ts'
import { createComment, deleteComment, listComments } from '../publishing/blog/blogComments.ts'
import { domainStatus, verifyDomain } from '../publishing/blog/blogDomain.ts'
import { readBlogHome } from '../publishing/blog/blogHome.ts'
import { blogRecord } from '../publishing/blog/blogProfile.ts'
import { followBlog, listFollowedBlogs } from '../publishing/blog/followBlog.ts'
import { noteOfLink } from '../publishing/blog/publishNote.ts'
import { readPost } from '../publishing/blog/readPost.ts'
import { updateBlog } from '../publishing/blog/updateBlog.ts'
import { procedure, publicProcedure, router, usesReserve } from '../rpc.ts'
import { tellWebhook } from '../webhooks/tellWebhook.ts'

export const blogRouter = router({
  settings: procedure.query(({ ctx }) => blogRecord(ctx)),
  update: procedure
    .use(usesReserve)
    .input(blogInputs.update)
    .mutation(async ({ ctx, input }) => {
      await updateBlog(ctx, input)
      return blogRecord(ctx)
    }),
  domainStatus: procedure.query(({ ctx }) => domainStatus(ctx)),
  verifyDomain: procedure
    .input(blogInputs.verifyDomain)
    .mutation(({ ctx, input }) => verifyDomain(ctx, input.domain)),

  home: publicProcedure.input(blogInputs.home).query(({ ctx, input }) => readBlogHome(ctx, input)),
  post: publicProcedure.input(blogInputs.post).query(({ ctx, input }) => readPost(ctx, input)),
  following: procedure.query(({ ctx }) => listFollowedBlogs(ctx)),
  follow: procedure.input(blogInputs.follow).mutation(({ ctx, input }) => followBlog(ctx, input, true)),
  unfollow: procedure.input(blogInputs.unfollow).mutation(({ ctx, input }) => followBlog(ctx, input, false)),

  comments: router({
    list: publicProcedure.input(blogInputs.comments.list).query(({ ctx, input }) => listComments(ctx, input)),
    create: procedure.input(blogInputs.comments.create).mutation(async ({ ctx, input }) => {
      const comment = await createComment(ctx, input)
      tellWebhook(ctx, 'comment.created', await noteOfLink(ctx.database, input.token))
      return comment
    }),
    delete: procedure
      .use(usesReserve)
      .input(blogInputs.comments.delete)
      .mutation(({ ctx, input }) => deleteComment(ctx, input.id)),
  }),
})
