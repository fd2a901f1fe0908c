import { spawn } from 'node:child_process'
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { expect, onTestFinished, test } from 'vitest'
import { harnessTokenName } from '../../src/contracts/tokens/agentToken.ts'
import { authenticatorCode } from '../testAuthenticator.ts'
import { fillDisk } from '../testFullDisk.ts'
import { startService, type Visitor } from '../testService.ts'
import { DeviceSignIns } from './DeviceSignIns.ts'

const service = await startService()

interface Answer {
  error?: { json: { message: string } }
  result?: { data: { json: never } }
}

const read = async (response: Response) => {
  const { error, result }: Answer = await response.json()
  return error ? error.json.message : result?.data.json
}
const call = async (visitor: Visitor, procedure: string, input: object) =>
  read(await visitor.post(`/trpc/${procedure}`, { json: input }))

const emptyInput = `input=${encodeURIComponent('{"json":{}}')}`

const bearer = (token: string) => ({ authorization: `Bearer ${token}` })
const tokenOf = async (visitor: Visitor, settings: object) => {
  const { token }: { token: string } = (await call(visitor, 'agentToken.create', settings)) as never
  return token
}

test('a token opens what its scopes name, and nothing else', async () => {
  const owner = await service.visitor().signUp('owner@example.com')
  const program = service.visitor()
  const reading = bearer(await tokenOf(owner, { scopes: ['note:read'] }))
  const writing = bearer(await tokenOf(owner, { name: 'Script', scopes: ['note:read', 'note:write'] }))
  const ask = async (path: string, headers: Record<string, string>) =>
    read(await program.fetch(`/trpc/${path}`, { headers }))
  const write = async (path: string, headers: Record<string, string>, input: object) =>
    read(await program.post(`/trpc/${path}`, { json: input }, headers))

  const closed = 'This token does not open that.'
  expect(await write('note.create', reading, { content: 'Beans' })).toBe(closed)
  expect(await write('note.create', writing, { content: 'Beans' })).toMatchObject({ content: 'Beans' })
  expect(await ask(`note.list?${emptyInput}`, reading)).toMatchObject({ items: [{ content: 'Beans' }] })
  for (const path of ['config.get', 'account.profile', 'agentToken.list']) {
    expect(await ask(path, writing)).toBe(closed)
  }
  expect(await write('account.delete', writing, { confirmationEmail: 'owner@example.com' })).toBe(closed)
  expect((await program.post('/api/file/delete', {}, reading)).status).toBe(403)
})

test('only programs that may change links get their passwords', async () => {
  const owner = await service.visitor().signUp('linker@example.com')
  const { id }: { id: string } = (await call(owner, 'note.create', { content: 'Beans' })) as never
  await call(owner, 'note.shareNote', { id, password: '123456' })
  const passwordsFor = async (scopes: string[]) => {
    const headers = bearer(await tokenOf(owner, { scopes }))
    const ask = async (path: string, input: object) => {
      const query = encodeURIComponent(JSON.stringify({ json: input }))
      return read(await service.visitor().fetch(`/trpc/${path}?input=${query}`, { headers }))
    }
    return [await ask('note.get', { id }), await ask('note.list', {})]
  }
  const hidden = { sharePassword: null, shareHasPassword: true }
  expect(await passwordsFor(['note:read'])).toMatchObject([hidden, { items: [hidden] }])
  const shown = { sharePassword: '123456' }
  expect(await passwordsFor(['note:read', 'note:write'])).toMatchObject([shown, { items: [shown] }])
})

test('programs still read on a full disk', async () => {
  const owner = await service.visitor().signUp('full@example.com')
  const headers = bearer(await tokenOf(owner, { scopes: ['note:read'] }))
  fillDisk()
  const notes = await service.visitor().fetch(`/trpc/note.list?${emptyInput}`, { headers })
  expect(await read(notes)).toMatchObject({ items: [] })
})

test('a program loses no words that were written meanwhile, and no file without a word', async () => {
  const owner = await service.visitor().signUp('writer@example.com')
  const headers = bearer(await tokenOf(owner, { scopes: ['note:read', 'note:write'] }))
  const program = service.visitor()
  const write = async (procedure: string, input: object) =>
    read(await program.post(`/trpc/${procedure}`, { json: input }, headers))
  const { id } = (await write('note.create', { content: 'Beans' })) as never as { id: string }
  await call(owner, 'note.update', { id, baseVersion: 1, content: 'Beans and peas' })
  const change = { id, content: 'Beans, watered' }
  expect(await write('note.update', { ...change, baseVersion: 1 })).toMatch(/^This note has changed since/)
  expect(await write('note.update', { ...change, baseVersion: 2 })).toMatchObject({ version: 3 })
  expect(await call(owner, 'note.update', { ...change, baseVersion: 1 })).toMatchObject({ version: 4 })
  const missing = { content: 'See the file', attachmentIds: ['gone'] }
  expect(await write('note.create', missing)).toMatch(/^The file gone does not exist/)
  expect(await call(owner, 'note.create', missing)).toMatchObject({ content: 'See the file' })
})

test('a program reads no more of a shared note than a visitor', async () => {
  const owner = await service.visitor().signUp('sharer@example.com')
  const { id } = (await call(owner, 'note.create', { content: 'Beans' })) as never as { id: string }
  const shared = await call(owner, 'note.shareNote', { id, password: '123456' })
  const link = shared as never as { shareEncryptedUrl: string }
  const program = service.visitor()
  const publishing = bearer(await tokenOf(owner, { scopes: ['app:publish'] }))
  expect(await read(await program.post('/trpc/note.publicDetail', { json: link }, publishing))).toEqual({
    hasPassword: true,
  })
})

test('an expired, revoked or unknown token is refused, whatever cookie comes along', async () => {
  const owner = await service.visitor().signUp('careful@example.com')
  const expired = await tokenOf(owner, { scopes: ['note:read'], expiresAt: new Date().toISOString() })
  const revoked = await tokenOf(owner, { scopes: ['note:read'] })
  const [{ id }] = (await read(await owner.fetch('/trpc/agentToken.list'))) as never as [{ id: string }]
  await call(owner, 'agentToken.delete', { id })
  const answers = await Promise.all(
    [expired, revoked, `${revoked}x`].map(async (token) =>
      read(await owner.fetch(`/trpc/note.list?${emptyInput}`, { headers: bearer(token) })),
    ),
  )
  expect(answers).toEqual(['Unauthorized: this token has expired.', 'Unauthorized', 'Unauthorized'])
  // The client's own marker grants nothing, and takes nothing away.
  const marked = await owner.fetch(`/trpc/note.list?${emptyInput}`, { headers: bearer('session:somebody') })
  expect(await read(marked)).toMatchObject({ items: [] })
})

test("agents' own tokens end with the sign-in that made them, all others stay", async () => {
  const owner = await service.visitor().signUp('leaving@example.com')
  const scopes = ['note:write']
  // By a clock that is an hour slow.
  const expiresAt = new Date().toISOString()
  const agent = bearer(await tokenOf(owner, { name: harnessTokenName, scopes, expiresAt }))
  const script = bearer(await tokenOf(owner, { name: 'Script', scopes }))
  const write = async (headers: Record<string, string>) =>
    read(await service.visitor().post('/trpc/note.create', { json: { content: 'Beans' } }, headers))

  const password = 'correct horse'
  // Both give the browser another session.
  const { totpURI } = await (await owner.post('/api/auth/two-factor/enable', { password })).json()
  await owner.post('/api/auth/two-factor/verify-totp', { code: authenticatorCode(totpURI) })
  await owner.post('/api/auth/two-factor/disable', { password })
  expect(await write(agent)).toMatchObject({ content: 'Beans' })
  await owner.post('/api/auth/sign-out', {})
  expect(await write(agent)).toBe('Unauthorized')
  expect(await write(script)).toMatchObject({ content: 'Beans' })
})

test('the instructions for assistants work as they are written', async () => {
  const user = await service.visitor().signUp('user@example.com')
  const text = await (await fetch(`${service.origin}/skills`)).text()
  const commands = [...text.matchAll(/```sh\n(curl[\s\S]*?)```/g)].map(([, command = '']) => command)
  const file = join(service.dataFolder, 'a.txt')
  writeFileSync(file, 'content')
  // One for all: on a busy machine, each program that a large process starts takes seconds.
  const shell = spawn('bash', { stdio: ['pipe', 'pipe', 'inherit'] })
  onTestFinished(() => void shell.kill())
  const answers = createInterface(shell.stdout)[Symbol.asyncIterator]()
  const run = async (command = '') => {
    shell.stdin.write(`${command}\necho\n`)
    return JSON.parse((await answers.next()).value ?? '')
  }
  const set = (name: string, value: string) => shell.stdin.write(`${name}='${value}'\n`)
  set('FILE', file)

  const [begin, poll, ...others] = commands
  const { device_code, user_code } = await run(begin)
  set('DEVICE_CODE', device_code)
  expect(await run(poll)).toEqual({ error: 'authorization_pending' })
  const info = await user.fetch(`/oauth/device/info?user_code=${user_code.toLowerCase().replace('-', '')}`)
  expect(await info.json()).toEqual({
    clientName: 'Your assistant',
    requestedScopes: ['note:read', 'note:write'],
  })
  await user.post('/oauth/device/approve', {
    user_code,
    grantedScopes: ['note:read', 'note:write', 'app:publish'],
  })
  const { access_token, scope } = await run(poll)
  expect(scope).toBe('note:read note:write')
  expect(await run(poll)).toEqual({ error: 'expired_token' })
  set('QUENZO_TOKEN', access_token)

  const [create, ...rest] = others
  const { id, version } = (await run(create)).result.data.json
  set('NOTE_ID', id)
  set('VERSION', version)
  expect(rest).toHaveLength(10)
  for (const command of rest) {
    const answer = await run(command)
    expect(answer.error, command).toBeUndefined()
    if (command.includes('search.notes')) expect(answer.result.data.json.items).toHaveLength(0)
  }
})

test('a device that asks too often is told so, and a crowd at one address keeps nobody else out', () => {
  const signIns = new DeviceSignIns()
  const crowd = Array.from({ length: 200 }, () => signIns.begin('10.0.0.1', 'Tool', ''))
  expect(crowd.filter(Boolean)).toHaveLength(100)
  const device = signIns.begin('10.0.0.2', 'Tool', '')
  const poll = () => signIns.poll(device?.deviceCode ?? '')
  expect([poll(), poll()]).toEqual([device, 'too soon'])
  signIns.decide(device?.userCode ?? '', { userId: 'me', signInId: '1' }, ['note:read'])
  expect(poll()).toEqual(device)
})

test('who decides again learns what the device was told', () => {
  const signIns = new DeviceSignIns()
  const { userCode, deviceCode } = signIns.begin('10.0.0.1', 'Tool', '') ?? expect.fail()
  const approve = (userId = 'me') =>
    signIns.decide(userCode, { userId, signInId: '1' }, ['note:read'])?.scopes
  const deny = () => signIns.decide(userCode, { userId: 'me', signInId: '1' }, [])?.scopes
  expect([approve(), approve(), deny(), approve()]).toEqual([['note:read'], ['note:read'], [], ['note:read']])
  expect(approve('somebody else')).toBeUndefined()
  expect(signIns.poll(deviceCode)).toMatchObject({ decision: { scopes: ['note:read'] } })
  expect([deny(), approve()]).toEqual([['note:read'], ['note:read']])
  expect(signIns.poll(deviceCode)).toBeUndefined()
})

test('a device that is refused learns so, and codes of others stay closed', async () => {
  const user = await service.visitor().signUp('strict@example.com')
  const form = { method: 'POST', headers: { 'content-type': 'application/x-www-form-urlencoded' } }
  const ask = async (path: string, body: string) =>
    (await fetch(`${service.origin}${path}`, { ...form, body })).json()
  const { device_code, user_code } = await ask('/oauth/device/code', 'client_id=Tool&scope=everything')
  expect((await service.visitor().post('/oauth/device/deny', { user_code })).status).toBe(401)
  expect(
    (await user.post('/oauth/device/approve', { user_code: 'WXYZ-1234', grantedScopes: ['note:read'] }))
      .status,
  ).toBe(404)
  expect((await user.post('/oauth/device/deny', { user_code })).status).toBe(200)
  const grant = 'grant_type=urn:ietf:params:oauth:grant-type:device_code'
  expect(await ask('/oauth/token', `${grant}&device_code=${device_code}`)).toEqual({ error: 'access_denied' })

  // So does one that was approved before a new password, or by an account that has gone since.
  const passwords = { currentPassword: 'correct horse', newPassword: 'another horse' }
  for (const [path, body] of [
    ['/api/auth/change-password', passwords],
    ['/trpc/account.delete', { json: { confirmationEmail: 'strict@example.com' } }],
  ] as const) {
    const next = await ask('/oauth/device/code', 'client_id=Tool&scope=note:read')
    const approval = { user_code: next.user_code, grantedScopes: ['note:read'] }
    expect((await user.post('/oauth/device/approve', approval)).status).toBe(200)
    expect((await user.post(path, body)).status).toBe(200)
    const answer = await ask('/oauth/token', `${grant}&device_code=${next.device_code}`)
    expect(answer).toEqual({ error: 'access_denied' })
  }
})
