import { randomBytes } from 'node:crypto'
import { type BetterAuthOptions, betterAuth } from 'better-auth'
import { APIError, createAuthMiddleware } from 'better-auth/api'
import { getMigrations } from 'better-auth/db/migration'
import { genericOAuth, username } from 'better-auth/plugins'
import { isReadableName, longestName } from '../../src/contracts/accounts/username.ts'
import { startOfText } from '../../src/contracts/startOfText.ts'
import { libraryProviders, readUsableProviders } from '../administration/signInProviders.ts'
import { isRegistrationOpen } from '../administration/signInScreen.ts'
import type { Database } from '../database/openDatabase.ts'
import { linkOrigins } from '../http/origins.ts'
import { bypassProxy } from '../http/outgoingProxy.ts'
import { readKey } from '../readKey.ts'
import type { Settings } from '../settings.ts'
import { deleteAllTokens, moveTokens } from '../tokens/agentTokens.ts'
import { continueSignIn } from '../tokens/isSignedIn.ts'
import { endPendingAccess } from './endPendingAccess.ts'
import { accountMail } from './mails.ts'
import { hasRecentMail, putIntoOutbox } from './outbox.ts'
import { pendingSignIn } from './pendingSignIn.ts'
import { profileLimits } from './profileLimits.ts'
import { readableRefusals } from './readableRefusals.ts'
import { secondFactor } from './secondFactor.ts'
import { changeUsername, isUsernameFree } from './usernames.ts'

/** How passwords are stored. The library's own way takes a good part of a second each time, as it should. */
export type PasswordHashing = NonNullable<BetterAuthOptions['emailAndPassword']>['password']

export async function createAuth(database: Database, settings: Settings, password?: PasswordHashing) {
  const providers = await readUsableProviders(database)
  const { social, generic } = libraryProviders(providers)
  /** Where failed provider sign-ins are redirected. */
  const outcomePage = new URL('/oauth-callback', settings.publicOrigin).href
  /** A whole class signs up or in from one address. */
  const guesses = { window: 60, max: settings.signInsPerMinute }
  /** Without them, a script fills somebody's mailbox with letters. */
  const ownLimits = (_: Request, limits: { window: number; max: number }) => limits
  /** The library doesn't know the former IDs of others. */
  async function refuseTaken(userId: string, username: string) {
    if (await isUsernameFree(database, userId, username)) return
    throw new APIError('BAD_REQUEST', { message: 'This username is taken.' })
  }
  async function refuseIfClosed() {
    if (await isRegistrationOpen(database)) return
    const message = 'Nobody can create an account here now.'
    throw new APIError('FORBIDDEN', { code: 'registration_closed', message })
  }
  const beforeCalls = createAuthMiddleware(async ({ path, params, body }) => {
    // Where addresses must be verified, the library would answer a later refusal with "check your email".
    if (path === '/sign-up/email') await refuseIfClosed()
    // The library calls the provider by itself.
    if (path === '/callback/:id') {
      const provider = generic.find(({ providerId }) => providerId === params?.id)
      for (const address of [provider?.tokenUrl, provider?.userInfoUrl]) await bypassProxy(address ?? '')
    }
    // The old password may be compromised, and with it other sessions.
    if (path === '/change-password') return { context: { body: { ...body, revokeOtherSessions: true } } }
  })
  /** With the change itself: if its answer is lost, the client has no session to ask for more. */
  const endOtherAccess = createAuthMiddleware(async ({ path, body, context: { newSession } }) => {
    if (path !== '/change-password' || !newSession) return
    await endPendingAccess(database, newSession.user.id)
    if (body.revokeTokens) await deleteAllTokens(database, newSession.user.id)
  })
  const auth = betterAuth({
    appName: 'Quenzo',
    baseURL: settings.publicOrigin,
    basePath: '/api/auth',
    // Signs the session cookies: a new key would sign out all users.
    secret:
      settings.secret ||
      readKey(settings.dataFolder, 'signing-key', randomBytes(32).toString('hex')).toString(),
    database: { db: database, type: 'sqlite' },
    telemetry: { enabled: false },
    // It would log each wrong password. Unexpected errors are still printed.
    logger: { disabled: true },
    trustedOrigins: (request) => linkOrigins(request?.headers.get('host'), settings),
    // The service has checked the origin already, and allows requests without one.
    advanced: { disableCSRFCheck: true, disableOriginCheck: false, cookiePrefix: 'quenzo' },
    rateLimit: {
      enabled: settings.signInsPerMinute > 0,
      customRules: {
        '/sign-in/*': guesses,
        '/two-factor/*': guesses,
        '/change-password': guesses,
        '/verify-password': guesses,
        '/sign-up/*': guesses,
        '/request-password-reset': ownLimits,
        '/send-verification-email': ownLimits,
        '/**': false,
      },
    },
    emailAndPassword: {
      enabled: true,
      password,
      requireEmailVerification: settings.verifyEmail,
      revokeSessionsOnPasswordReset: true,
      // The page tells everybody to check their mail, so that nobody learns which addresses have an account.
      async onExistingUserSignUp({ user: { email } }, request) {
        // A script could fill somebody's mailbox.
        if (await hasRecentMail(database, email)) return
        const page = request?.headers.get('origin') ?? settings.publicOrigin
        const body = { email, redirectTo: `${page}/reset-password` }
        await auth.api.requestPasswordReset({ body, request })
      },
      async onPasswordReset({ user }) {
        // Only who reads the mail has the link. Without this, they would need a second letter to sign in.
        await database.updateTable('user').set({ emailVerified: true }).where('id', '=', user.id).execute()
        await deleteAllTokens(database, user.id)
        await endPendingAccess(database, user.id)
      },
      sendResetPassword: ({ user, url }, request) =>
        putIntoOutbox(database, accountMail('reset', user.email, url, request)),
    },
    emailVerification: {
      sendOnSignUp: settings.verifyEmail,
      // Where nobody has to verify an address, a letter from before a new password would still sign its reader in.
      autoSignInAfterVerification: settings.verifyEmail,
      sendVerificationEmail: ({ user, url }, request) =>
        putIntoOutbox(database, accountMail('verification', user.email, url, request)),
    },
    hooks: { before: beforeCalls, after: endOtherAccess },
    user: {
      additionalFields: { role: { type: 'string', required: false, defaultValue: 'user', input: false } },
    },
    databaseHooks: {
      session: {
        create: {
          // Switching the second factor on or off replaces the session, while agents go on working.
          async after({ id }, context) {
            const replaced = context?.context.session?.session.id
            if (!replaced) return
            await moveTokens(database, replaced, id)
            // A new password ends what was allowed before.
            if (context.path?.startsWith('/two-factor/')) continueSignIn(replaced, id)
          },
        },
      },
      user: {
        create: {
          // Runs for every sign-up, including a first sign-in through a provider, but not for accounts that an
          // administrator creates.
          async before({ name, email, username }) {
            await refuseIfClosed()
            if (typeof username === 'string') await refuseTaken('', username)
            // Providers may send long names, none that people can read, or the address, which is nobody else's business.
            const shown = name && isReadableName(name) ? name : email
            return { data: { name: startOfText(shown.replace(/^([^\s@]+)@\S+$/, '$1'), longestName) } }
          },
        },
        update: {
          async before({ username }, context) {
            const userId = context?.context.session?.user.id
            if (!userId || typeof username !== 'string') return
            await refuseTaken(userId, username)
            await database
              .transaction()
              .execute((transaction) => changeUsername(transaction, userId, username))
          },
        },
      },
    },
    socialProviders: social,
    account: {
      accountLinking: {
        // A provider could claim any email address, so accounts are linked by their owners only, in the settings.
        // There, both are verified and the addresses may differ.
        disableImplicitLinking: true,
        trustedProviders: providers.map(({ id }) => id),
        allowDifferentEmails: true,
      },
    },
    // Otherwise, providers could only be unlinked within a day of signing in.
    session: { freshAge: 0 },
    onAPIError: { errorURL: outcomePage },
    plugins: [
      username({ maxUsernameLength: 40 }),
      secondFactor(outcomePage),
      genericOAuth({ config: generic }),
      pendingSignIn(),
      profileLimits,
      readableRefusals,
    ],
  })
  const { runMigrations } = await getMigrations(auth.options)
  await runMigrations()
  return auth
}

export type Auth = Awaited<ReturnType<typeof createAuth>>
