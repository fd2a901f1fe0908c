import { TRPCError } from '@trpc/server'
import { workspaceInputs } from '../../src/contracts/administration/workspaceInputs.ts'
import { deleteAccount } from '../accounts/deleteAccount.ts'
import { listUsers, saveUser } from '../accounts/userAccounts.ts'
import { testProxy } from '../administration/httpProxy.ts'
import { readSignInScreen } from '../administration/signInScreen.ts'
import { logError } from '../http/logError.ts'
import { adminProcedure, publicProcedure, router, usesReserve } from '../rpc.ts'

/** Administration of the installation. */
export const workspaceRouter = router({
  signInScreen: publicProcedure.query(({ ctx }) => readSignInScreen(ctx.database, ctx.settings)),

  users: adminProcedure.query(({ ctx }) => listUsers(ctx.database)),
  saveUser: adminProcedure
    .input(workspaceInputs.saveUser)
    .mutation(async ({ ctx, input }) => saveUser(ctx.database, await ctx.accounts.auth, input)),
  deleteUser: adminProcedure
    .use(usesReserve)
    .input(workspaceInputs.deleteUser)
    .mutation(async ({ ctx, input }) => {
      if (input.id === ctx.userId) {
        throw new TRPCError({ code: 'BAD_REQUEST', message: 'You delete your own account in its settings.' })
      }
      await deleteAccount({ ...ctx, userId: input.id })
      // The account is gone all the same.
      await ctx.imports.clearAway().catch(logError)
    }),

  testProxy: adminProcedure.input(workspaceInputs.testProxy).mutation(({ input }) => testProxy(input.url)),
})
