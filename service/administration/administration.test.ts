import dns from 'node:dns/promises'
import { rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { afterAll, expect, onTestFinished, test, vi } from 'vitest'
import { knownProviders } from '../../src/contracts/accounts/signInScreen.ts'
import { newestMails } from '../accounts/newestMails.ts'
import { openDatabase } from '../database/openDatabase.ts'
import { authenticatorCode } from '../testAuthenticator.ts'
import { startService, type Visitor } from '../testService.ts'
import { startProvider } from './testProvider.ts'
import { writeSealed } from './workspaceSettings.ts'

const service = await startService()
const person = { sub: '1', email: 'pat@example.com', name: 'Pat' }
const provider = await startProvider(person)
afterAll(() => provider.stop())

const answerOf = async (response: Response) => {
  const { error, result } = await response.json()
  return error ? error.json.message : result.data.json
}
const ask = async (visitor: Visitor, procedure: string) => answerOf(await visitor.fetch(`/trpc/${procedure}`))
const call = async (visitor: Visitor, procedure: string, input: object) =>
  answerOf(await visitor.post(`/trpc/${procedure}`, { json: input }))
const set = (visitor: Visitor, key: string, value: unknown) => call(visitor, 'config.set', { key, value })

function appoint(email: string, role: string) {
  const database = new DatabaseSync(join(service.dataFolder, 'quenzo.sqlite'))
  database.prepare('UPDATE user SET role = ? WHERE email = ?').run(role, email)
  database.close()
}

const admin = await service.visitor().signUp('admin@example.com')
appoint('admin@example.com', 'superadmin')
const user = await service.visitor().signUp('user@example.com')

const storedProvider = {
  id: 'house',
  name: 'The house',
  icon: 'key',
  wellKnown: `${provider.origin}/discovery`,
  clientId: 'quenzo',
  clientSecret: 'a secret of the house',
}

/** Goes to the provider and back as a browser does. Returns the address at which that ends. */
async function signInThrough(visitor: Visitor, start = '/api/auth/sign-in/social', id = 'house') {
  const begun = await visitor.post(start, { provider: id, callbackURL: service.origin })
  const { url, message } = await begun.json()
  if (!url) return message
  const atProvider = await fetch(url, { redirect: 'manual' })
  const back = await visitor.fetch(atProvider.headers.get('location') ?? '')
  return back.headers.get('location')
}

const nameOf = async (visitor: Visitor) =>
  (await (await visitor.fetch('/api/auth/get-session')).json())?.user.name

test('who is no administrator is refused, as soon as the role is gone, and reaches nobody else', async () => {
  const refusal = 'Only an administrator may do that.'
  const isRefused = async (visitor: Visitor) => {
    const answers = [
      await ask(visitor, 'workspace.users'),
      await call(visitor, 'workspace.saveUser', { name: 'eve', nickname: '', password: 'correct horse' }),
      await call(visitor, 'workspace.deleteUser', { id: 'somebody' }),
      await call(visitor, 'workspace.testProxy', { url: provider.origin }),
    ]
    expect(answers).toEqual(Array(4).fill(refusal))
  }
  await isRefused(user)
  appoint('admin@example.com', 'user')
  await isRefused(admin)
  appoint('admin@example.com', 'superadmin')

  expect(await call(user, 'workspace.signInScreen', {})).toBeTruthy()
  const form = { name: 'Eve', role: 'superadmin' }
  await user.post('/api/auth/update-user', form)
  expect((await (await user.fetch('/api/auth/profile')).json()).user.role).toBe('user')

  await set(admin, 'customTitle', 'House notes')
  await set(user, 'customTitle', 'Mine')
  await set(user, 'isAllowRegister', false)
  await set(user, 'oauth2Providers', [storedProvider])
  expect(await ask(service.visitor(), 'workspace.signInScreen')).toEqual({
    title: 'House notes',
    footer: '',
    isRegistrationOpen: true,
    sendsMails: false,
    providers: [],
  })
  const other = await service.visitor().signUp('other@example.com')
  expect(await ask(other, 'config.get')).toEqual({ customTitle: 'House notes', mainModelId: null })
})

test('somebody signs in through a provider, and secrets stay with administrators', async () => {
  await set(admin, 'oauth2Providers', [storedProvider])
  expect((await ask(service.visitor(), 'workspace.signInScreen')).providers).toEqual([
    { id: 'house', name: 'The house', icon: 'key' },
  ])
  expect(await ask(admin, 'config.get')).toMatchObject({ oauth2Providers: [storedProvider] })
  expect(JSON.stringify(await ask(service.visitor(), 'workspace.signInScreen'))).not.toContain('secret')
  const other = await service.visitor().signUp('curious@example.com')
  expect(JSON.stringify(await ask(other, 'config.get'))).not.toContain('secret')

  const pat = service.visitor()
  expect(await signInThrough(pat)).toBe(service.origin)
  expect(await nameOf(pat)).toBe('Pat')

  provider.person = { sub: '5', email: 'nameless@example.com', name: '' }
  const nameless = service.visitor()
  await signInThrough(nameless)
  expect(await nameOf(nameless)).toBe('nameless')

  provider.person = { sub: '7', email: 'ada@example.com', name: 'ada@example.com' }
  const ada = service.visitor()
  await signInThrough(ada)
  expect(await nameOf(ada)).toBe('ada')

  // Others, who were there before, learn why they are refused, and link the provider themselves.
  provider.person = { sub: '2', email: 'user@example.com', name: 'Una' }
  const una = service.visitor()
  expect(await signInThrough(una)).toBe(`${service.origin}/oauth-callback?error=account_not_linked`)
  expect(await signInThrough(user, '/api/auth/link-social')).toBe(service.origin)
  await signInThrough(una)
  const { user: profile } = await (await una.fetch('/api/auth/profile')).json()
  expect(profile.email).toBe('user@example.com')
  provider.person = person
})

test('who came through a provider chooses a password, and nobody else does without the old one', async () => {
  const pat = service.visitor()
  await signInThrough(pat)
  await call(pat, 'account.setPassword', { newPassword: 'battery staple' })
  expect(await nameOf(pat)).toBe('Pat')
  const signedIn = await service
    .visitor()
    .post('/api/auth/sign-in/email', { email: person.email, password: 'battery staple' })
  expect(signedIn.status).toBe(200)
  expect(await call(pat, 'account.setPassword', { newPassword: 'correct horse' })).toMatch(/already/)
})

test('a new password from the administrator signs out who only came through a provider', async () => {
  provider.person = { sub: '6', email: 'robbed@example.com', name: 'Ben' }
  const phone = service.visitor()
  await signInThrough(phone)
  provider.person = person
  const row = (await ask(admin, 'workspace.users')).find(
    ({ email }: { email: string }) => email === 'robbed@example.com',
  )
  const change = { id: row.id, name: row.name, nickname: 'Ben', password: 'battery staple' }
  expect(await call(admin, 'workspace.saveUser', change)).toBeNull()
  expect(await nameOf(phone)).toBeUndefined()
})

test('a second factor holds for a sign-in through a provider too', async () => {
  provider.person = { sub: '4', email: 'careful@example.com', name: 'Carl' }
  const carl = service.visitor()
  await signInThrough(carl)
  const request = { password: '', issuer: 'Quenzo' }
  const { totpURI } = await (await carl.post('/api/auth/two-factor/enable', request)).json()
  await carl.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })

  const later = service.visitor()
  // With the code, the sign-in ends where it was meant to.
  const outcome = new URLSearchParams({ requiresTwoFactor: 'true', redirect: service.origin })
  expect(await signInThrough(later)).toBe(`${service.origin}/oauth-callback?${outcome}`)
  expect(await nameOf(later)).toBeUndefined()
  await later.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })
  expect(await nameOf(later)).toBe('Carl')
  provider.person = person
})

test('closed registration holds on every way in, and an administrator still makes accounts', async () => {
  await set(admin, 'isAllowRegister', false)
  const account = { name: 'Eve', email: 'eve@example.com', password: 'correct horse' }
  expect((await service.visitor().post('/api/auth/sign-up/email', account)).status).toBe(403)
  provider.person = { sub: '3', email: 'eve@example.com', name: 'Eve' }
  expect(await signInThrough(service.visitor())).toContain('/oauth-callback?error=registration_closed')
  provider.person = person

  const made = { name: 'Gus', nickname: 'Gus G.', password: 'correct horse' }
  expect(await call(admin, 'workspace.saveUser', { ...made, nickname: 'Gus\u202E' })).toMatch(/letters/)
  await call(admin, 'workspace.saveUser', made)
  const gus = service.visitor()
  await gus.post('/api/auth/sign-in/username', { username: 'gus', password: 'correct horse' })
  expect(await nameOf(gus)).toBe('Gus G.')
  expect(await call(admin, 'workspace.saveUser', made)).toMatch(/username/)

  const row = (await ask(admin, 'workspace.users')).find(({ name }: { name: string }) => name === 'gus')
  expect(row).toEqual({
    id: expect.any(String),
    name: 'gus',
    email: '',
    nickname: 'Gus G.',
    role: 'user',
    loginType: 'password',
  })
  await call(admin, 'workspace.saveUser', { id: row.id, name: 'gus', nickname: 'Gustav', password: '' })
  expect(await nameOf(gus)).toBe('Gustav')
  await call(admin, 'workspace.saveUser', {
    id: row.id,
    name: 'gustav',
    nickname: 'Gustav',
    password: 'battery staple',
  })
  expect(await nameOf(gus)).toBeUndefined()
  const signIn = { username: 'gustav', password: 'battery staple' }
  expect((await gus.post('/api/auth/sign-in/username', signIn)).status).toBe(200)
  await call(admin, 'workspace.deleteUser', { id: row.id })
  expect(await nameOf(gus)).toBeUndefined()
  await set(admin, 'isAllowRegister', true)
})

test('who deletes the last account can begin anew, though registration is closed', async () => {
  const own = await startService()
  const account = { name: 'Ida', email: 'ida@example.com', password: 'correct horse' }
  const signUp = async (visitor: Visitor) => (await visitor.post('/api/auth/sign-up/email', account)).status
  const ida = own.visitor()
  await signUp(ida)
  const database = openDatabase(own.dataFolder)
  onTestFinished(() => database.destroy())
  await writeSealed(database, 'isAllowRegister', false)
  expect((await ask(own.visitor(), 'workspace.signInScreen')).isRegistrationOpen).toBe(false)
  await call(ida, 'account.delete', { confirmationEmail: account.email })
  expect((await ask(own.visitor(), 'workspace.signInScreen')).isRegistrationOpen).toBe(true)
  expect([await signUp(own.visitor()), await signUp(own.visitor())]).toEqual([200, 403])
})

test('a corrected address gets the links for a new password, and those that a stranger has got end', async () => {
  const visitor = await service.visitor().signUp('typo@example.com')
  const redirectTo = `${service.origin}/reset-password`
  const resetLink = async (email: string) => {
    await visitor.post('/api/auth/request-password-reset', { email, redirectTo })
    return newestMails(service.dataFolder, email)[0]?.text.split('\n').at(-1) ?? ''
  }
  const afterLink = async (link: string) => (await visitor.fetch(link)).headers.get('location')
  const strangers = await resetLink('typo@example.com')
  const { id } = (await ask(admin, 'workspace.users')).find(
    ({ email }: { email: string }) => email === 'typo@example.com',
  )
  const save = (change: object) =>
    call(admin, 'workspace.saveUser', {
      id,
      name: 'typo@example.com',
      nickname: 'Ty',
      password: '',
      ...change,
    })
  expect(await save({ email: 'admin@example.com' })).toMatch(/Another account/)
  expect(await save({ email: 'right@example.com', password: 'short' })).toMatch(/password/)
  expect(await afterLink(strangers)).toContain('token=')
  expect(await save({ email: 'Right@example.com' })).toBeNull()
  expect(await afterLink(strangers)).toContain('error=')
  expect(await afterLink(await resetLink('right@example.com'))).toContain('token=')
})

test('an account that could not be created as a whole leaves its user ID free', async () => {
  const database = new DatabaseSync(join(service.dataFolder, 'quenzo.sqlite'))
  database.exec("CREATE TRIGGER full BEFORE INSERT ON account BEGIN SELECT RAISE(ABORT, 'disk is full'); END")
  const made = { name: 'half', nickname: '', password: 'correct horse' }
  expect(await call(admin, 'workspace.saveUser', made)).toMatch(/service failed/)
  database.exec('DROP TRIGGER full')
  database.close()
  expect(await call(admin, 'workspace.saveUser', made)).toBeNull()
})

test('a change of an account that fails leaves its owner signed in, with the old password', async () => {
  const account = { email: 'calm@example.com', password: 'correct horse' }
  const calm = await service.visitor().signUp(account.email)
  const row = (await ask(admin, 'workspace.users')).find(
    ({ email }: { email: string }) => email === account.email,
  )
  const database = new DatabaseSync(join(service.dataFolder, 'quenzo.sqlite'))
  database.exec("CREATE TRIGGER full BEFORE UPDATE ON user BEGIN SELECT RAISE(ABORT, 'disk is full'); END")
  const change = { id: row.id, name: row.name, nickname: 'Cal', password: 'battery staple' }
  expect(await call(admin, 'workspace.saveUser', change)).toMatch(/service failed/)
  database.exec('DROP TRIGGER full')
  database.close()
  expect(await nameOf(calm)).toBe('calm')
  expect((await service.visitor().post('/api/auth/sign-in/email', account)).status).toBe(200)
  expect(await call(admin, 'workspace.saveUser', { ...change, password: 'short' })).toMatch(/password/)
  expect(await nameOf(calm), 'nothing was saved').toBe('calm')
})

test('a deleted account is gone, whatever the clean-up of its imports says', async () => {
  await service.visitor().signUp('leaving@example.com')
  const rowOf = async () =>
    (await ask(admin, 'workspace.users')).find(
      ({ email }: { email: string }) => email === 'leaving@example.com',
    )
  const imports = join(service.dataFolder, 'imports')
  rmSync(imports, { recursive: true, force: true })
  writeFileSync(imports, 'no folder')
  onTestFinished(() => rmSync(imports))
  expect(await call(admin, 'workspace.deleteUser', { id: (await rowOf()).id })).toBeNull()
  expect(await rowOf()).toBeUndefined()
})

test.each([
  [{ id: 'my.house' }, /letters, digits/],
  [{ ...storedProvider, clientSecret: 'the right one' }, /already/],
  [{ id: 'typo', wellKnown: 'http://localhost:1/discovery' }, /does not answer/],
  [
    {
      id: 'short',
      authorizationUrl: 'a.example/in',
      tokenUrl: 'http://a.example',
      userinfoUrl: 'http://a.example',
    },
    /must begin with/,
  ],
])('a provider is refused that could never have a button: %j', async (provider, reason) => {
  const providers = (await ask(admin, 'config.get')).oauth2Providers
  expect(await set(admin, 'oauth2Providers', [...providers, provider])).toMatch(reason)
  expect((await ask(admin, 'config.get')).oauth2Providers).toEqual(providers)
})

test('a provider that answered when it was saved has its button', async () => {
  let isAsked = false
  const shy = createServer((_, response) => {
    const at = provider.origin
    const found = { authorization_endpoint: at, token_endpoint: at, userinfo_endpoint: at }
    response.end(isAsked ? 'too many requests' : JSON.stringify(found))
    isAsked = true
  }).listen(0)
  onTestFinished(() => void shy.close())
  const wellKnown = `http://localhost:${(shy.address() as AddressInfo).port}`
  await set(admin, 'oauth2Providers', [storedProvider, { ...storedProvider, id: 'shy', wellKnown }])
  const { providers } = await ask(service.visitor(), 'workspace.signInScreen')
  expect(providers).toMatchObject([{ id: 'house' }, { id: 'shy' }])
})

test('nonsense as providers gets no button, and holds nobody up', async () => {
  provider.isDown = true
  const nonsense = [
    null,
    'text',
    {},
    { id: '../x', clientId: 'x' },
    { id: 'nowhere', clientId: 'x', authorizationUrl: 'javascript:alert(1)' },
    { id: 'silent', clientId: 'x', wellKnown: `${provider.origin}/other` },
    { id: 'github', clientId: '' },
    { id: 'facebook', clientId: 'x' },
    { ...storedProvider, name: '' },
    { id: 'google', clientId: 'x', clientSecret: 'y' },
    { id: 'google', clientId: 'again', clientSecret: 'y' },
  ]
  const database = openDatabase(service.dataFolder)
  await writeSealed(database, 'oauth2Providers', nonsense)
  await database.destroy()
  expect(await ask(admin, 'config.get')).toMatchObject({ oauth2Providers: nonsense })
  await service.restart()
  const { requests } = provider
  const account = { email: 'user@example.com', password: 'correct horse' }
  expect((await service.visitor().post('/api/auth/sign-in/email', account)).status).toBe(200)
  expect(provider.requests, 'a sign-in does not wait for other providers').toBe(requests)
  // What the first one's discovery address said before still counts.
  expect((await ask(service.visitor(), 'workspace.signInScreen')).providers).toEqual([
    { id: 'house', name: 'house', icon: 'key' },
    { id: 'google', name: 'google', icon: '' },
  ])
  provider.isDown = false
}, 20_000)

test('every known service signs in with no more than an id and a secret', async () => {
  const keys = { clientId: 'x', clientSecret: 'y' }
  await set(
    admin,
    'oauth2Providers',
    knownProviders.map((id) => ({ id, ...keys })),
  )
  for (const id of knownProviders) {
    const request = { provider: id, callbackURL: service.origin }
    const begun = await (await service.visitor().post('/api/auth/sign-in/social', request)).json()
    const redirect = new URL(begun.url ?? id).searchParams.get('redirect_uri')
    expect(redirect).toBe(`${service.origin}/api/auth/callback/${id}`)
  }
})

test('requests of the service go through the proxy, and directly again when it is off', async () => {
  const asked: string[] = []
  const proxy = createServer((request, response) => {
    asked.push(`${request.url} ${request.headers['proxy-authorization']}`)
    response.end('hello')
  }).listen(0)
  const { port } = proxy.address() as AddressInfo
  const url = 'http://quenzo.invalid/'
  const settings = {
    httpProxyHost: 'localhost',
    httpProxyPort: port,
    httpProxyUsername: 'me',
    httpProxyPassword: '100%',
    isUseHttpProxy: true,
  }
  for (const [key, value] of Object.entries(settings)) await set(admin, key, value)
  expect(await call(admin, 'workspace.testProxy', { url })).toMatchObject({ success: true, statusCode: 200 })
  const own = { url: provider.origin }
  expect(await call(admin, 'workspace.testProxy', own), 'asked directly').toMatchObject({ success: false })
  expect(asked).toEqual([`${url} Basic ${btoa('me:100%')}`])

  proxy.on('connect', (_, socket) => socket.end('HTTP/1.1 407 Proxy Authentication Required\r\n\r\n'))
  const refused = await call(admin, 'workspace.testProxy', { url: 'https://quenzo.invalid/' })
  expect(refused).toMatchObject({ success: false, error: expect.stringContaining('407') })

  for (const [host, isOn] of [
    ['not a host', true],
    ['localhost', false],
  ] as const) {
    await set(admin, 'httpProxyHost', host)
    await set(admin, 'isUseHttpProxy', isOn)
    expect(await call(admin, 'workspace.testProxy', { url })).toMatchObject({ success: false })
  }
  expect(asked).toHaveLength(1)
  proxy.close()
})

test('a sign-in provider at home is reached without the proxy, though its name had no address at the start', async () => {
  const lookup = vi.spyOn(dns, 'lookup').mockRejectedValue(new Error('The router is still starting'))
  const proxy = { httpProxyHost: 'localhost', httpProxyPort: 1, isUseHttpProxy: true }
  for (const [key, value] of Object.entries(proxy)) await set(admin, key, value)
  const atHome = provider.origin.replace('localhost', '[::ffff:127.0.0.1]')
  const addresses = {
    authorizationUrl: `${provider.origin}/authorize`,
    tokenUrl: `${atHome}/token`,
    userinfoUrl: `${atHome}/userinfo`,
  }
  await set(admin, 'oauth2Providers', [{ ...storedProvider, wellKnown: '', ...addresses }])
  lookup.mockRestore()
  const visitor = service.visitor()
  await signInThrough(visitor)
  await set(admin, 'isUseHttpProxy', false)
  expect(await nameOf(visitor)).toBe('Pat')
})
