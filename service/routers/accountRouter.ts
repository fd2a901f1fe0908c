import { accountInputs } from '../../src/contracts/accounts/accountInputs.ts'
import { accountEmail, deleteOwnAccount } from '../accounts/deleteAccount.ts'
import { setFirstPassword } from '../accounts/passwords.ts'
import { readProfile, updateProfile } from '../accounts/profile.ts'
import { isUsernameFree } from '../accounts/usernames.ts'
import { logError } from '../http/logError.ts'
import { procedure, router, usesReserve } from '../rpc.ts'

export const accountRouter = router({
  /** The hosted service revokes Apple sign-ins with this code. No provider is set up here. */
  captureAppleAuthorization: procedure
    .input(accountInputs.captureAppleAuthorization)
    .mutation(() => ({ captured: false })),

  profile: procedure.query(({ ctx }) => readProfile(ctx.database, ctx.userId)),
  checkUsername: procedure
    .input(accountInputs.checkUsername)
    .query(({ ctx, input }) => isUsernameFree(ctx.database, ctx.userId, input.username)),
  updateProfile: procedure
    .input(accountInputs.updateProfile)
    .mutation(({ ctx, input }) => updateProfile(ctx.database, ctx.userId, input)),

  setPassword: procedure
    .input(accountInputs.setPassword)
    .mutation(async ({ ctx, input }) =>
      setFirstPassword(ctx.database, await ctx.accounts.auth, ctx.userId, input.newPassword),
    ),

  deletionPreview: procedure.query(async ({ ctx }) => ({
    email: await accountEmail(ctx.database, ctx.userId),
  })),
  delete: procedure
    .use(usesReserve)
    .input(accountInputs.delete)
    .mutation(async ({ ctx, input }) => {
      await deleteOwnAccount(ctx, input.confirmationEmail)
      // The account is gone all the same.
      await ctx.imports.clearAway().catch(logError)
    }),
})
