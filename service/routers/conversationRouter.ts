import { conversationInputs } from '../../src/contracts/ai/aiInputs.ts'
import { deleteConversations, restoreConversations } from '../agents/deleteConversations.ts'
import { replaceByStopped, settleEdit } from '../ai/chat/replaceQuestions.ts'
import {
  changeConversations,
  createGroup,
  listConversations,
  listGroups,
  orderConversations,
  readConversation,
  setShare,
} from '../ai/conversations.ts'
import { persistPartial } from '../ai/persistPartial.ts'
import { readSharedConversation } from '../ai/sharedConversations.ts'
import { suggestFollowups } from '../ai/suggestFollowups.ts'
import { procedure, publicProcedure, router, usesReserve } from '../rpc.ts'

export const conversationRouter = router({
  list: procedure.query(({ ctx }) => listConversations(ctx.database, ctx.userId)),
  get: procedure
    .input(conversationInputs.get)
    .query(({ ctx, input }) => readConversation(ctx.database, ctx.userId, input)),
  followups: procedure
    .input(conversationInputs.followups)
    .mutation(({ ctx, input }) => suggestFollowups(ctx, input)),
  persistPartial: procedure
    .input(conversationInputs.persistPartial)
    .mutation(({ ctx, input }) => persistPartial(ctx.database, ctx.userId, input)),
  replaceQuestions: procedure
    .input(conversationInputs.replaceQuestions)
    .mutation(({ ctx, input }) => replaceByStopped(ctx.database, ctx.userId, input)),
  settleEdit: procedure
    .input(conversationInputs.settleEdit)
    .mutation(({ ctx, input }) => settleEdit(ctx.database, ctx.userId, input.questionId)),
  publicDetail: publicProcedure
    .input(conversationInputs.publicDetail)
    .query(({ ctx, input }) => readSharedConversation(ctx, input.shareId)),
  rename: procedure
    .input(conversationInputs.rename)
    .mutation(({ ctx, input: { id, title } }) =>
      changeConversations(ctx.database, ctx.userId, [id], { title }),
    ),
  setPinned: procedure
    .input(conversationInputs.setPinned)
    .mutation(({ ctx, input: { id, pinned } }) =>
      changeConversations(ctx.database, ctx.userId, [id], { isPinned: pinned }),
    ),
  moveToGroup: procedure
    .input(conversationInputs.moveToGroup)
    .mutation(({ ctx, input: { ids, groupId } }) =>
      changeConversations(ctx.database, ctx.userId, ids, { groupId }),
    ),
  delete: procedure
    .use(usesReserve)
    .input(conversationInputs.delete)
    .mutation(({ ctx, input }) => deleteConversations(ctx, ctx.userId, [input.id])),
  deleteMany: procedure
    .use(usesReserve)
    .input(conversationInputs.deleteMany)
    .mutation(({ ctx, input }) => deleteConversations(ctx, ctx.userId, input.ids)),
  restore: procedure
    .input(conversationInputs.restore)
    .mutation(({ ctx, input }) => restoreConversations(ctx.database, ctx.userId, input.ids)),
  reorder: procedure
    .input(conversationInputs.reorder)
    .mutation(({ ctx, input }) => orderConversations(ctx.database, ctx.userId, input.ids)),
  setShare: procedure
    .input(conversationInputs.setShare)
    .mutation(({ ctx, input }) => setShare(ctx.database, ctx.userId, input)),
  groups: procedure.query(({ ctx }) => listGroups(ctx.database, ctx.userId)),
  createGroup: procedure
    .input(conversationInputs.createGroup)
    .mutation(({ ctx, input }) => createGroup(ctx.database, ctx.userId, input)),
})
