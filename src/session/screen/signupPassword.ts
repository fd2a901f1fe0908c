/**
 * The password typed at sign-up, in memory alone. It signs the user in once their address is verified, and lives
 * outside the screen because the screen may be mounted anew while it waits.
 */
let password = ''

export const rememberSignupPassword = (typed: string) => {
  password = typed
}
export const rememberedSignupPassword = () => password
