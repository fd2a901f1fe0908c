import { expect, test, vi } from 'vitest'
import { writeSealed } from '../administration/workspaceSettings.ts'
import { openDatabase } from '../database/openDatabase.ts'
import { readSettings } from '../settings.ts'
import { authenticatorCode } from '../testAuthenticator.ts'
import { startService, type Visitor } from '../testService.ts'
import { removeSecondFactor } from './administrators.ts'
import { createAuth } from './createAuth.ts'
import { newestMails } from './newestMails.ts'

const password = 'correct horse'
const service = await startService()
const strict = await startService({ verifyEmail: true })
const guarded = await startService({ signInsPerMinute: 3 })
const proxied = await startService({ signInsPerMinute: 3, trustedProxies: ['127.0.0.1', '::1'] })

const signIn = (visitor: Visitor, email: string, more = {}) =>
  visitor.post('/api/auth/sign-in/email', { email, password, ...more })

const isSignedIn = async (visitor: Visitor) =>
  (await (await visitor.fetch('/api/auth/get-session')).json()) !== null

function mailedLink(dataFolder: string, email: string): string {
  return newestMails(dataFolder, email)[0]?.text.split('\n').at(-1) ?? ''
}

test('a user name opens the account as its address does, and belongs to one person', async () => {
  const ada = await service.visitor().signUp('ada@example.com')
  const names = { name: 'Ada', username: 'Ada_L', displayUsername: 'Ada_L' }
  expect((await ada.post('/api/auth/update-user', names)).status).toBe(200)
  const elsewhere = service.visitor()
  await elsewhere.post('/api/auth/sign-in/username', { username: 'ada_l', password })
  expect(await (await elsewhere.fetch('/api/auth/profile')).json()).toMatchObject({
    user: { name: 'Ada', email: 'ada@example.com' },
  })
  const bob = await service.visitor().signUp('bob@example.com')
  expect((await bob.post('/api/auth/update-user', names)).status).toBe(400)
})

test.each([
  ['lasts, unless told otherwise', {}, /max-age=\d{6}/i],
  ['ends with the browser when asked to', { rememberMe: false }, /^(?!.*(max-age|expires))/i],
])('a session %s', async (_, choice, expected) => {
  const email = `${Object.keys(choice).length}@example.com`
  await service.visitor().signUp(email)
  const cookies = (await signIn(service.visitor(), email, choice)).headers.getSetCookie()
  expect(cookies.find((cookie) => cookie.includes('session_token'))).toMatch(expected)
})

test('a refused sign-up says why in words for people', async () => {
  const refusal = await service
    .visitor()
    .post('/api/auth/sign-up/email', { email: 'ada', password, name: 'Ada' })
  expect(await refusal.json()).toMatchObject({ message: 'Invalid email address' })
})

test.each([
  ['a name without end', { name: 'x'.repeat(10_000) }],
  ['a name that is no text', { name: { first: 'Ada' } }],
  ['a picture that is none', { image: 'x'.repeat(10_000) }],
  ['a user ID with a dot', { username: 'ada.l' }],
])('no account gets %s', async (_, profile) => {
  const account = { name: 'Ada', email: 'huge@example.com', password, ...profile }
  const user = await service.visitor().signUp(`${crypto.randomUUID()}@example.com`)
  const refusals = [
    await service.visitor().post('/api/auth/sign-up/email', account),
    await user.post('/api/auth/update-user', profile),
  ]
  expect(refusals.map(({ status }) => status)).toEqual([400, 400])
})

test('signing out ends the session for good', async () => {
  const user = await service.visitor().signUp('leaving@example.com')
  await user.post('/api/auth/sign-out', {})
  expect(await isSignedIn(user)).toBe(false)
  expect((await user.fetch('/api/auth/profile')).status).toBe(401)
})

test('a code finishes only the sign-in that waits for it in this browser, and cannot be guessed', async () => {
  const owner = await service.visitor().signUp('careful@example.com')
  const { totpURI } = await (
    await owner.post('/api/auth/two-factor/enable', { password, issuer: 'Quenzo' })
  ).json()
  await owner.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })
  const userId = (await (await owner.fetch('/api/auth/profile')).json()).user.id

  const check = (visitor: Visitor, code = authenticatorCode(totpURI), id = userId) =>
    visitor.post('/api/auth/verify-2fa', { userId: id, code })

  const guesser = service.visitor()
  expect((await check(guesser)).status).toBe(403)
  expect(await (await signIn(guesser, 'careful@example.com')).json()).toMatchObject({
    twoFactorRedirect: true,
  })
  expect(await isSignedIn(guesser)).toBe(false)
  expect((await check(guesser, undefined, 'somebody else')).status).toBe(403)
  for (let attempt = 0; attempt < 5; attempt++) expect((await check(guesser, '000000')).status).toBe(401)
  expect((await check(guesser)).ok).toBe(false)
  expect(await isSignedIn(guesser)).toBe(false)

  const friend = service.visitor()
  await signIn(friend, 'careful@example.com')
  const friendsTime = Date.now()
  expect(await (await check(friend, authenticatorCode(totpURI, friendsTime))).json()).toMatchObject({
    token: `session:${userId}`,
    user: { id: userId },
  })
  expect(await isSignedIn(friend)).toBe(true)

  // Somebody who knows the password has seen the code being typed.
  const onlooker = service.visitor()
  await signIn(onlooker, 'careful@example.com')
  const seen = { code: authenticatorCode(totpURI, friendsTime) }
  expect((await check(onlooker, seen.code)).status).toBe(401)
  expect((await onlooker.post('/api/auth/two-factor/verify-totp', seen)).status).toBe(401)
  const copier = service.visitor()
  await signIn(copier, 'careful@example.com')
  const next = authenticatorCode(totpURI, friendsTime + 30_000)
  const atOnce = await Promise.all(
    [onlooker, copier].map(async (visitor) => (await check(visitor, next)).status),
  )
  expect(atOnce.sort()).toEqual([200, 401])

  expect((await owner.post('/api/auth/two-factor/disable', { password })).status).toBe(200)
  const later = service.visitor()
  await signIn(later, 'careful@example.com')
  expect(await isSignedIn(later)).toBe(true)
})

test('who has lost the phone with their codes signs in again once the service has forgotten it', async () => {
  const email = 'lost@example.com'
  const owner = await service.visitor().signUp(email)
  const { totpURI } = await (await owner.post('/api/auth/two-factor/enable', { password })).json()
  await owner.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })
  const elsewhere = service.visitor()
  expect(await (await signIn(elsewhere, email)).json()).toMatchObject({ twoFactorRedirect: true })
  const database = openDatabase(service.dataFolder)
  expect(await removeSecondFactor(database, email)).toBe(true)
  await database.destroy()
  await signIn(elsewhere, email)
  const { user } = await (await elsewhere.fetch('/api/auth/profile')).json()
  expect(user).toMatchObject({ email, role: 'user' })
})

test('an address that must be verified opens with the mailed link', async () => {
  const callbackURL = `${strict.origin}/signup?emailVerified=1`
  const account = { name: 'eve', email: 'eve@example.com', password, callbackURL }
  const eve = strict.visitor()
  expect((await (await eve.post('/api/auth/sign-up/email', account)).json()).token).toBeNull()
  const refusal = await signIn(eve, 'eve@example.com')
  expect(refusal.status).toBe(403)
  expect((await refusal.json()).message).toMatch(/verif/i)

  await eve.post(
    '/api/auth/send-verification-email',
    { email: 'eve@example.com', callbackURL },
    { 'x-quenzo-locale': 'zh-CN' },
  )
  const mails = newestMails(strict.dataFolder, 'eve@example.com')
  expect(mails.map((mail) => mail.subject)).toEqual(['验证你的邮箱', 'Verify your email'])

  const link = mailedLink(strict.dataFolder, 'eve@example.com')
  // As a picture or a film in her note, it would sign its readers in as Eve.
  const reader = strict.visitor()
  const byItself: Record<string, string>[] = [
    { 'sec-fetch-dest': 'image' },
    { 'sec-fetch-dest': 'iframe', accept: 'text/html' },
    { accept: 'image/webp,*/*' },
  ]
  for (const headers of byItself) expect((await reader.fetch(link, { headers })).status).toBe(403)
  expect(await isSignedIn(reader)).toBe(false)

  const opened = await eve.fetch(link, { headers: { accept: 'text/html,*/*' } })
  expect(opened.headers.get('location')).toBe(callbackURL)
  expect(await isSignedIn(eve)).toBe(true)
})

test('who signs up with an address that has an account gets in by a mailed link, and no mailbox is filled', async () => {
  const email = 'forgotten@example.com'
  await strict.visitor().signUp(email)
  const database = openDatabase(strict.dataFolder)
  await database.deleteFrom('outbox').where('recipient', '=', email).execute()
  await database.destroy()

  const returning = strict.visitor()
  const account = { name: 'forgotten', email, password: 'battery staple' }
  const headers = { origin: strict.origin, 'x-quenzo-locale': 'de' }
  for (let attempt = 0; attempt < 3; attempt++)
    await returning.post('/api/auth/sign-up/email', account, headers)
  const mails = newestMails(strict.dataFolder, email)
  expect(mails.map(({ subject }) => subject)).toEqual(['Neues Passwort für Quenzo'])

  const opened = await returning.fetch(mailedLink(strict.dataFolder, email))
  const page = new URL(opened.headers.get('location') ?? '')
  expect(page.origin + page.pathname).toBe(`${strict.origin}/reset-password`)
  const reset = { newPassword: 'battery staple', token: page.searchParams.get('token') }
  expect((await returning.post('/api/auth/reset-password', reset)).status).toBe(200)
  expect((await signIn(returning, email, { password: 'battery staple' })).status).toBe(200)
})

test('a closed registration is no "check your email" where addresses must be verified', async () => {
  const database = openDatabase(strict.dataFolder)
  await writeSealed(database, 'isAllowRegister', false)
  const account = { name: 'late', email: 'late@example.com', password }
  const refusal = await strict.visitor().post('/api/auth/sign-up/email', account)
  await writeSealed(database, 'isAllowRegister', true)
  await database.destroy()
  expect([refusal.status, (await refusal.json()).code]).toEqual([403, 'registration_closed'])
})

test('a mailed link does not replace the code of a second factor', async () => {
  const email = 'guarded@example.com'
  const owner = await strict.visitor().signUp(email)
  await owner.fetch(mailedLink(strict.dataFolder, email), { headers: { accept: 'text/html' } })
  const enabled = await owner.post('/api/auth/two-factor/enable', { password })
  const { totpURI } = await enabled.json()
  await owner.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })

  const database = openDatabase(strict.dataFolder)
  await database.updateTable('user').set({ emailVerified: false }).where('email', '=', email).execute()
  await database.destroy()

  const reader = strict.visitor()
  await reader.post('/api/auth/send-verification-email', { email, callbackURL: strict.origin })
  const link = mailedLink(strict.dataFolder, email)
  const opened = await reader.fetch(link, { headers: { accept: 'text/html' } })
  expect(opened.headers.get('location')).toMatch(/\/oauth-callback\?requiresTwoFactor=true/)
  expect(await isSignedIn(reader)).toBe(false)
  await reader.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })
  expect(await isSignedIn(reader)).toBe(true)
})

test('after a new password, an older letter signs nobody in', async () => {
  const email = 'spied-on@example.com'
  const owner = await service.visitor().signUp(email)
  const reader = service.visitor()
  await reader.post('/api/auth/send-verification-email', { email, callbackURL: service.origin })
  const passwords = { currentPassword: password, newPassword: 'another horse' }
  expect((await owner.post('/api/auth/change-password', passwords)).status).toBe(200)
  await reader.fetch(mailedLink(service.dataFolder, email), { headers: { accept: 'text/html' } })
  expect(await isSignedIn(reader)).toBe(false)
})

test('who signed up before addresses had to be verified still gets in', async () => {
  const changed = await startService()
  await changed.visitor().signUp('older@example.com')
  await changed.restart({ verifyEmail: true })
  expect((await signIn(changed.visitor(), 'older@example.com')).status).toBe(200)
  await changed.visitor().signUp('newer@example.com')
  expect((await signIn(changed.visitor(), 'newer@example.com')).status).toBe(403)
  await changed.restart()
  expect((await signIn(changed.visitor(), 'newer@example.com')).status).toBe(403)
})

test("the administrator's tool, which lacks the settings of the service, verifies nobody's address", async () => {
  const verified = await startService({ verifyEmail: true })
  await verified.visitor().signUp('stranger@example.com')
  const database = openDatabase(verified.dataFolder)
  await createAuth(database, { ...readSettings({}), dataFolder: verified.dataFolder })
  await database.destroy()
  await verified.restart()
  expect((await signIn(verified.visitor(), 'stranger@example.com')).status).toBe(403)
})

/** Asks for a letter, and returns how its link sets a password. */
async function mailedReset(email: string) {
  const visitor = service.visitor()
  const redirectTo = `${service.origin}/reset-password`
  await visitor.post('/api/auth/request-password-reset', { email, redirectTo })
  const token = new URL(mailedLink(service.dataFolder, email)).pathname.split('/').at(-1)
  return async () =>
    (await visitor.post('/api/auth/reset-password', { newPassword: 'from the letter', token })).status
}

test('a mailed link sets a new password, and nobody learns which addresses have an account', async () => {
  const elsewhere = await service.visitor().signUp('forgetful@example.com')
  const visitor = service.visitor()
  const ask = async (email: string) => {
    const redirectTo = `${service.origin}/reset-password`
    const response = await visitor.post('/api/auth/request-password-reset', { email, redirectTo })
    return [response.status, await response.json()]
  }
  expect(await ask('nobody@example.com')).toEqual(await ask('forgetful@example.com'))

  const opened = await visitor.fetch(mailedLink(service.dataFolder, 'forgetful@example.com'))
  const page = new URL(opened.headers.get('location') ?? '')
  expect(page.pathname).toBe('/reset-password')
  const token = page.searchParams.get('token')
  const reset = () => visitor.post('/api/auth/reset-password', { newPassword: 'battery staple', token })
  const created = await (
    await elsewhere.post('/trpc/agentToken.create', { json: { scopes: ['note:read'] } })
  ).json()
  const authorization = `Bearer ${created.result.data.json.token}`
  const readByToken = async () =>
    (await fetch(`${service.origin}/trpc/note.list?input={"json":{}}`, { headers: { authorization } })).status
  expect(await readByToken()).toBe(200)
  const resetByLaterLetter = await mailedReset('forgetful@example.com')
  expect((await reset()).status).toBe(200)
  expect(await resetByLaterLetter()).toBe(400)
  expect(await readByToken()).toBe(401)
  expect((await (await reset()).json()).message).toMatch(/has been used or has expired/)
  expect(await isSignedIn(elsewhere)).toBe(false)
  expect((await signIn(visitor, 'forgetful@example.com')).status).toBe(401)
  expect((await signIn(visitor, 'forgetful@example.com', { password: 'battery staple' })).status).toBe(200)
})

test('a link for a new password opens on a phone that knows the service by its address in the network', async () => {
  await service.visitor().signUp('kitchen@example.com')
  const atHome = service.origin.replace('localhost', '127.0.0.1')
  const json = JSON.stringify({ email: 'kitchen@example.com', redirectTo: `${atHome}/reset-password` })
  const headers = { 'content-type': 'application/json' }
  await fetch(`${atHome}/api/auth/request-password-reset`, { method: 'POST', headers, body: json })
  expect(new URL(mailedLink(service.dataFolder, 'kitchen@example.com')).origin).toBe(atHome)
})

test('who has no mail address reads whom to ask for a new password', async () => {
  const refusal = await service.visitor().post('/api/auth/request-password-reset', { email: 'ben' })
  expect([refusal.status, (await refusal.json()).message]).toEqual([
    400,
    expect.stringContaining('administrator'),
  ])
})

test('nobody stores megabytes in a profile', async () => {
  const user = await service.visitor().signUp('vain@example.com')
  for (const displayUsername of ['a'.repeat(81), 'a'.repeat(1_000_000)]) {
    expect((await user.post('/api/auth/update-user', { displayUsername })).ok).toBe(false)
  }
  expect((await user.post('/api/auth/update-user', { displayUsername: 'Vain' })).status).toBe(200)
})

test.each([
  ['\u3164', 400],
  ['\u200B\u2800', 400],
  ['Ada\u202Eada', 400],
  ['👩\u200D🔬', 200],
  ['می\u200Cخواهم', 200],
])('a profile with the name %j is answered with %i', async (name, status) => {
  const user = await service.visitor().signUp(`${crypto.randomUUID()}@example.com`)
  expect((await user.post('/api/auth/update-user', { name })).status).toBe(status)
})

test('a changed password ends mailed links, chosen tokens, and all sessions but the one that changed it', async () => {
  const owner = await service.visitor().signUp('watched@example.com')
  await owner.post('/trpc/agentToken.create', { json: { scopes: ['note:read'] } })
  const countTokens = async () =>
    (await (await owner.fetch('/trpc/agentToken.list')).json()).result.data.json.length
  const intruder = service.visitor()
  await signIn(intruder, 'watched@example.com')
  const reset = await mailedReset('watched@example.com')
  const change = { currentPassword: password, newPassword: 'battery staple', revokeOtherSessions: false }
  expect((await owner.post('/api/auth/change-password', change)).status).toBe(200)
  expect(await reset()).toBe(400)
  expect(newestMails(service.dataFolder, 'watched@example.com')).toEqual([])
  expect(await countTokens()).toBe(1)
  const again = { ...change, currentPassword: 'battery staple', revokeTokens: true }
  expect((await owner.post('/api/auth/change-password', again)).status).toBe(200)
  expect(await countTokens()).toBe(0)
  expect([await isSignedIn(owner), await isSignedIn(intruder)]).toEqual([true, false])
})

test('who has entered the old password gets in with no code after the new one', async () => {
  const owner = await service.visitor().signUp('noticed@example.com')
  const { totpURI } = await (await owner.post('/api/auth/two-factor/enable', { password })).json()
  const code = { code: authenticatorCode(totpURI) }
  await owner.post('/api/auth/two-factor/verify-totp', code)
  const intruder = service.visitor()
  await signIn(intruder, 'noticed@example.com')
  const change = { currentPassword: password, newPassword: 'battery staple' }
  expect((await owner.post('/api/auth/change-password', change)).status).toBe(200)
  expect((await intruder.post('/api/auth/two-factor/verify-totp', code)).status).toBe(401)
})

test('a reset link leads to no other site', async () => {
  const target = await service.visitor().signUp('target@example.com')
  const request = { email: 'target@example.com', redirectTo: 'http://evil.example/reset-password' }
  expect((await target.post('/api/auth/request-password-reset', request)).status).toBe(403)
  expect(newestMails(service.dataFolder, 'target@example.com')).toEqual([])
})

test('a provider that is not set up is refused in words', async () => {
  const request = { provider: 'google', callbackURL: service.origin }
  const response = await service.visitor().post('/api/auth/sign-in/social', request)
  expect([response.status, await response.json()]).toEqual([
    404,
    expect.objectContaining({ message: 'Provider not found' }),
  ])
})

test('passwords cannot be guessed without end, whatever address the sender claims to have', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const user = await guarded.visitor().signUp('guarded@example.com')
  const statuses: number[] = []
  for (let attempt = 0; attempt < 4; attempt++) {
    const guess = { email: 'guarded@example.com', password: `guess ${attempt}` }
    const headers = { 'x-forwarded-for': `10.0.0.${attempt}` }
    statuses.push((await guarded.visitor().post('/api/auth/sign-in/email', guess, headers)).status)
  }
  expect(statuses).toEqual([401, 401, 401, 429])
  // It may be the proxy, and all people behind it have just been shut out.
  expect(warn).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('set QUENZO_PROXY=127.0.0.1:'))
  warn.mockRestore()
  expect(await isSignedIn(user)).toBe(true)

  const inSettings: number[] = []
  for (let attempt = 0; attempt < 4; attempt++) {
    const change = { currentPassword: `guess ${attempt}`, newPassword: 'battery staple' }
    inSettings.push((await user.post('/api/auth/change-password', change)).status)
  }
  expect(inSettings).toEqual([400, 400, 400, 429])
})

test('behind a proxy, somebody who guesses passwords keeps nobody else out', async () => {
  await proxied.visitor().signUp('proxied@example.com')
  const signInFrom = async (addresses: string, typed = password) => {
    const body = { email: 'proxied@example.com', password: typed }
    const headers = { 'x-forwarded-for': addresses }
    return (await proxied.visitor().post('/api/auth/sign-in/email', body, headers)).status
  }
  const statuses: number[] = []
  // Clients can send the header too. The proxy adds where they really are.
  for (let guess = 0; guess < 4; guess++)
    statuses.push(await signInFrom(`10.0.0.${guess}, 10.0.0.9`, 'guess'))
  expect(statuses).toEqual([401, 401, 401, 429])
  expect(await signInFrom('10.0.0.1')).toBe(200)

  // One customer has all addresses that begin like this.
  const customer = (count: number) => signInFrom(`2001:db8:0:7:${count}::1`, 'guess')
  expect([await customer(1), await customer(2), await customer(3), await customer(4)]).toEqual(statuses)
  expect(await signInFrom('2001:db8:0:8::1')).toBe(200)
})

test.each([
  ['/api/auth/sign-up/email', { name: 'Ada', password }],
  ['/api/auth/request-password-reset', {}],
  ['/api/auth/send-verification-email', {}],
])('a script is stopped at %s, which writes accounts or letters', async (path, more) => {
  const statuses: number[] = []
  for (let attempt = 0; attempt < 4; attempt++) {
    const headers = { 'x-forwarded-for': '10.0.1.1' }
    const body = { email: `script${attempt}@example.com`, ...more }
    statuses.push((await proxied.visitor().post(path, body, headers)).status)
  }
  expect(statuses).toEqual([200, 200, 200, 429])
})

test('a class can register at one address', async () => {
  const school = await startService({ signInsPerMinute: 60 })
  for (let pupil = 0; pupil < 6; pupil++) await school.visitor().signUp(`pupil${pupil}@example.com`)
})
