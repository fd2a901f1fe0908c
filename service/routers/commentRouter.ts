import { commentInputs } from '../../src/contracts/notes/commentInputs.ts'
import * as comments from '../notes/comments.ts'
import { procedure, router, usesReserve } from '../rpc.ts'
import { tellWebhook } from '../webhooks/tellWebhook.ts'

/** Comments on the user's own notes. */
export const commentRouter = router({
  list: procedure
    .input(commentInputs.list)
    .query(({ ctx, input }) => comments.listThreads(ctx.database, ctx.userId, input)),
  createThread: procedure.input(commentInputs.createThread).mutation(async ({ ctx, input }) => {
    const thread = await comments.createThread(ctx.database, ctx.userId, input)
    tellWebhook(ctx, 'comment.created', input.noteId)
    return thread
  }),
  createMessage: procedure.input(commentInputs.createMessage).mutation(async ({ ctx, input }) => {
    const { noteId } = await comments.readThread(ctx.database, ctx.userId, input.threadId)
    const message = await comments.createMessage(ctx.database, ctx.userId, input)
    tellWebhook(ctx, 'comment.created', noteId)
    return message
  }),
  updateMessage: procedure
    .input(commentInputs.updateMessage)
    .mutation(({ ctx, input }) => comments.updateMessage(ctx.database, ctx.userId, input)),
  deleteMessage: procedure
    .use(usesReserve)
    .input(commentInputs.deleteMessage)
    .mutation(({ ctx, input }) => comments.deleteMessage(ctx.database, ctx.userId, input.id)),
  deleteThread: procedure
    .use(usesReserve)
    .input(commentInputs.deleteThread)
    .mutation(({ ctx, input }) => comments.deleteThread(ctx.database, ctx.userId, input.id)),
  resolveThread: procedure
    .input(commentInputs.resolveThread)
    .mutation(({ ctx, input }) => comments.resolveThread(ctx.database, ctx.userId, input)),
})
