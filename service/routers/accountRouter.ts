import { accountInputs } from '../../src/contracts/inputs/accountInputs.ts'
import { procedure, router } from '../rpc.ts'

export const accountRouter = router({
  /** The hosted service needs the code to end the Apple sign-in with the account; no provider is set up here. */
  captureAppleAuthorization: procedure
    .input(accountInputs.captureAppleAuthorization)
    .mutation(() => ({ captured: false })),
})
