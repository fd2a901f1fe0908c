import { betterAuth } from 'better-auth'
import { APIError, createAuthEndpoint, createAuthMiddleware } from 'better-auth/api'
import { getMigrations } from 'better-auth/db/migration'
import { genericOAuth, username } from 'better-auth/plugins'
import { longestName } from '../../src/contracts/accounts/username.ts'
import { libraryProviders, readUsableProviders } from '../administration/signInProviders.ts'
import { isRegistrationOpen } from '../administration/signInScreen.ts'
import type { Database } from '../database/openDatabase.ts'
import { linkOrigins } from '../http/origins.ts'
import type { Settings } from '../settings.ts'
import { deleteAllTokens } from '../tokens/agentTokens.ts'
import { accountMail } from './mails.ts'
import { putIntoOutbox } from './outbox.ts'
import { profileLimits } from './profileLimits.ts'
import { readableRefusals } from './readableRefusals.ts'
import { secondFactor } from './secondFactor.ts'
import { signingKey } from './signingKey.ts'

/** Tells whose sign-in waits for a code in this browser, so that nobody can finish one for another account. */
const pendingSignIn = {
  id: 'pending-sign-in',
  endpoints: {
    pendingTwoFactorUser: createAuthEndpoint.serverOnly(
      { method: 'GET', requireHeaders: true },
      async (ctx) => {
        const cookie = ctx.context.createAuthCookie('two_factor')
        const identifier = await ctx.getSignedCookie(cookie.name, ctx.context.secret)
        const pending = identifier
          ? await ctx.context.internalAdapter.findVerificationValue(identifier)
          : null
        return pending && pending.expiresAt > new Date() ? pending.value : null
      },
    ),
  },
}

/** Whoever changes a password may do so because somebody else knows it, and is signed in with it. */
const endOtherSessions = createAuthMiddleware(async ({ path, body }) => {
  if (path === '/change-password') return { context: { body: { ...body, revokeOtherSessions: true } } }
})

export async function createAuth(database: Database, settings: Settings) {
  const providers = await readUsableProviders(database)
  const { social, generic } = libraryProviders(providers)
  /** Where a sign-in through a provider ends that is refused or lacks something. */
  const outcomePage = new URL('/oauth-callback', settings.publicOrigin).href
  const guesses = { window: 60, max: settings.signInsPerMinute }
  const auth = betterAuth({
    appName: 'Quenzo',
    baseURL: settings.publicOrigin,
    basePath: '/api/auth',
    secret: signingKey(settings),
    database: { db: database, type: 'sqlite' },
    telemetry: { enabled: false },
    // Every mistyped password would be a line in the log. What fails for no such reason is printed all the same.
    logger: { disabled: true },
    trustedOrigins: (request) => linkOrigins(request?.headers.get('host'), settings),
    // The service has asked already whether the writing page may, and a missing Origin is not foreign.
    advanced: { disableCSRFCheck: true, disableOriginCheck: false, cookiePrefix: 'quenzo' },
    rateLimit: {
      enabled: settings.signInsPerMinute > 0,
      customRules: { '/sign-in/*': guesses, '/two-factor/*': guesses, '/**': false },
    },
    emailAndPassword: {
      enabled: true,
      requireEmailVerification: settings.verifyEmail,
      revokeSessionsOnPasswordReset: true,
      async onPasswordReset({ user }) {
        await deleteAllTokens(database, user.id)
      },
      sendResetPassword: ({ user, url }, request) =>
        putIntoOutbox(database, accountMail('reset', user.email, url, request)),
    },
    emailVerification: {
      sendOnSignUp: settings.verifyEmail,
      autoSignInAfterVerification: true,
      sendVerificationEmail: ({ user, url }, request) =>
        putIntoOutbox(database, accountMail('verification', user.email, url, request)),
    },
    hooks: { before: endOtherSessions },
    user: {
      additionalFields: { role: { type: 'string', required: false, defaultValue: 'user', input: false } },
    },
    databaseHooks: {
      user: {
        create: {
          // Every way in comes by here, also the first sign-in through a provider. What an administrator creates does not.
          async before({ name, email }) {
            if (!(await isRegistrationOpen(database))) {
              const message = 'Nobody can create an account here now.'
              throw new APIError('FORBIDDEN', { code: 'registration_closed', message })
            }
            // Providers send names of any length, or none.
            return { data: { name: (name || email.replace(/@.*/, '')).slice(0, longestName) } }
          },
        },
      },
    },
    socialProviders: social,
    account: {
      accountLinking: {
        // A provider could name anybody's address, so only the owner of an account links it, in the settings. There
        // they have proved both, and the two addresses may differ.
        disableImplicitLinking: true,
        trustedProviders: providers.map(({ id }) => id),
        allowDifferentEmails: true,
      },
    },
    // Otherwise nobody could unlink a provider a day after signing in.
    session: { freshAge: 0 },
    onAPIError: { errorURL: outcomePage },
    plugins: [
      username({ maxUsernameLength: 40 }),
      secondFactor(outcomePage),
      genericOAuth({ config: generic }),
      pendingSignIn,
      profileLimits,
      readableRefusals,
    ],
  })
  const { runMigrations } = await getMigrations(auth.options)
  await runMigrations()
  return auth
}

export type Auth = Awaited<ReturnType<typeof createAuth>>
