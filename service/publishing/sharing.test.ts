import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { isReadByOthers } from '../../src/contracts/notes/isReadByOthers.ts'
import type { PublicShareReply } from '../../src/contracts/publishing/publicShare.ts'
import { startService, type Visitor } from '../testService.ts'

const service = await startService({ trustedProxies: ['127.0.0.1', '::1'] })

async function call(visitor: Visitor, procedure: string, input: object) {
  const answer = await (await visitor.post(`/trpc/${procedure}`, { json: input })).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

const open = (visitor: Visitor, shareEncryptedUrl: string, password?: string): Promise<PublicShareReply> =>
  call(visitor, 'note.publicDetail', { shareEncryptedUrl, password })

async function ownerWithNote(email: string) {
  const owner = await service.visitor().signUp(email)
  const form = new FormData()
  form.append('file', new File(['pixels'], 'beans.txt'))
  const upload = await (await owner.fetch('/api/file/upload', { method: 'POST', body: form })).json()
  const content = `See [beans](http://old.example${upload.filePath}?token=x) and [none](/api/file/none.txt?token=x)
http://old.example${upload.filePath}`
  const note = await call(owner, 'note.create', { content, attachmentIds: [upload.id] })
  return { owner, id: note.id, file: upload.filePath }
}

test('a link opens a note with its files, until it is withdrawn', async () => {
  const { owner, id, file } = await ownerWithNote('ann@example.com')
  const { shareEncryptedUrl: token } = await call(owner, 'note.shareNote', { id })
  expect(token).toMatch(/^[\w-]{22}$/)
  const reader = service.visitor()
  const { data, author } = await open(reader, token)
  expect(author?.name).toBe('ann')
  const address = data?.attachments[0]?.path ?? ''
  expect(data?.content).toContain(`(${file}?share=`)
  expect(data?.content).toContain('(/api/file/none.txt?)')
  expect(data?.content, 'a link without its origin').toContain(`\n[beans.txt](${file}?share=`)
  expect(await (await reader.fetch(address)).text()).toBe('pixels')
  expect((await reader.fetch(file)).status).toBe(401)
  expect((await reader.fetch(address.replace(/.$/, (sign) => (sign === 'A' ? 'B' : 'A')))).status).toBe(401)

  expect((await call(owner, 'note.shareNote', { id, showAuthor: false })).shareEncryptedUrl).toBe(token)
  expect(await open(reader, token)).toMatchObject({ author: null, showAuthor: false })
  await call(owner, 'note.trash', { id })
  expect(await open(reader, token)).toEqual({ data: null })
  await call(owner, 'note.restore', { id, isUndo: true })
  await call(owner, 'note.shareNote', { id, isCancel: true })
  expect(await open(reader, token)).toEqual({ data: null })
  expect((await reader.fetch(address)).status).toBe(401)
  const opened = await reader.fetch(address, { headers: { accept: 'text/html' } })
  expect(opened.headers.get('location')).toBe(`/share/${token}`)
  expect((await call(owner, 'note.shareNote', { id })).shareEncryptedUrl).not.toBe(token)
})

test('the pasted address of a file is a link for readers, too', async () => {
  const { owner, file } = await ownerWithNote('kim@example.com')
  const address = `http://old.example${file}`
  // Before a bracket, the editor stores it twice.
  const content = `Look: ${address}. ([${address}?token=x](${address}?token=x)) [beans][1]\n${address}?token=x\n\n[1]: ${address}\n\n<${address}> \`${address}\` \\[${address}] now`
  const { id } = await call(owner, 'note.create', { content })
  const { shareEncryptedUrl: token } = await call(owner, 'note.shareNote', { id })
  const { data } = await open(service.visitor(), token)
  expect(data?.content.replaceAll(/\/api\/file\/[\w.-]+\?share=[\w&=-]+/g, 'PATH')).toBe(
    'Look: [beans.txt](PATH). ([beans.txt](PATH)) [beans][1]\n[beans.txt](PATH)\n\n[1]: PATH\n\n[beans.txt](PATH) `PATH` \\[[beans.txt](PATH)] now',
  )
})

test('what left the note closes at its old address, and so does the hidden face of its author', async () => {
  const { owner, id, file } = await ownerWithNote('eli@example.com')
  const { shareEncryptedUrl: token } = await call(owner, 'note.shareNote', { id, showAuthor: true })
  await owner.post('/api/auth/update-user', { image: file })
  const reader = service.visitor()
  const { data, author } = await open(reader, token)
  const status = async (address = '') => (await reader.fetch(address)).status
  const picture = data?.attachments[0]?.path
  await call(owner, 'note.update', { id, baseVersion: 1, content: 'Nothing', attachmentIds: [] })
  expect([await status(picture), await status(author?.image)]).toEqual([200, 200])
  await call(owner, 'note.shareNote', { id, showAuthor: false })
  expect([await status(picture), await status(author?.image)]).toEqual([401, 401])
})

test('what its owner hides in a remark closes for readers, and is not listed below the text', async () => {
  const { owner, id, file } = await ownerWithNote('hal@example.com')
  const { shareEncryptedUrl: token } = await call(owner, 'note.shareNote', { id })
  const reader = service.visitor()
  const address = (await open(reader, token)).data?.attachments[0]?.path ?? ''
  await call(owner, 'note.update', { id, baseVersion: 1, content: `Later\n\n<!-- ![](${file}) -->` })
  expect((await open(reader, token)).data?.attachments).toEqual([])
  expect((await reader.fetch(address)).status).toBe(401)
  await call(owner, 'note.update', { id, baseVersion: 2, content: 'Below the text' })
  expect((await open(reader, token)).data?.attachments).toHaveLength(1)
  expect((await reader.fetch(address)).status).toBe(200)
})

test("an author's former face closes at the address that their blog gave it", async () => {
  const { owner, file } = await ownerWithNote('fae@example.com')
  const settings = (await (await owner.fetch('/trpc/blog.settings')).json()).result.data.json
  await call(owner, 'blog.update', { ...settings, username: 'fae', enabled: true })
  await owner.post('/api/auth/update-user', { image: file })
  const reader = service.visitor()
  const seo = await (await reader.fetch('/api/blog/fae/seo.json')).json()
  expect((await reader.fetch(seo.image)).status).toBe(200)
  await owner.post('/api/auth/update-user', { image: '' })
  expect((await reader.fetch(seo.image)).status).toBe(401)
})

test('while a blog is off, its posts and their files open only by links that people have made', async () => {
  const { owner, id } = await ownerWithNote('ola@example.com')
  const settings = (await (await owner.fetch('/trpc/blog.settings')).json()).result.data.json
  const turn = (enabled: boolean) => call(owner, 'blog.update', { ...settings, username: 'ola', enabled })
  await turn(true)
  const { shareEncryptedUrl: token } = await call(owner, 'note.setProfilePublication', {
    id,
    published: true,
  })
  const reader = service.visitor()
  const address = (await open(reader, token)).data?.attachments[0]?.path ?? ''
  const listed = async (isShare: boolean) => {
    const input = encodeURIComponent(JSON.stringify({ json: { isShare } }))
    return (await (await owner.fetch(`/trpc/note.list?input=${input}`)).json()).result.data.json.items
  }
  const opens = async () => [
    (await open(reader, token)).data !== null,
    (await reader.fetch(address)).ok,
    (await listed(true)).some(isReadByOthers),
  ]
  await turn(false)
  const [post] = await listed(false)
  expect([post.showOnProfile, isReadByOthers(post)]).toEqual([true, false])
  expect(await opens()).toEqual([false, false, false])
  await turn(true)
  expect(await opens()).toEqual([true, true, true])
  await turn(false)
  const shared = await call(owner, 'note.shareNote', { id })
  expect(shared).toMatchObject({ showOnProfile: true })
  expect(await opens(), 'at the address of the post').toEqual([false, false, true])
  expect((await open(reader, shared.shareEncryptedUrl)).data).not.toBeNull()
})

test('readers of a note do not learn where its photo was taken, and its owner still does', async () => {
  const pixels = { create: { width: 40, height: 20, channels: 3, background: 'tomato' } } as const
  const place = {
    IFD0: { Artist: 'Ann Secret' },
    IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '53/1 33/1 12/1' },
  }
  const photo = await sharp(pixels).withExif(place).jpeg().toBuffer()
  const owner = await service.visitor().signUp('gil@example.com')
  const form = new FormData()
  form.append('file', new File([new Uint8Array(photo)], 'photo.jpg', { type: 'image/jpeg' }))
  const upload = await (await owner.fetch('/api/file/upload', { method: 'POST', body: form })).json()
  const { id } = await call(owner, 'note.create', { content: '', attachmentIds: [upload.id] })
  const { shareEncryptedUrl: token } = await call(owner, 'note.shareNote', { id })
  const reader = service.visitor()
  const address = (await open(reader, token)).data?.attachments[0]?.path ?? ''
  const read = async (visitor: Visitor, path: string) =>
    Buffer.from(await (await visitor.fetch(path)).arrayBuffer())
  const shown = await read(reader, address)
  expect((await sharp(shown).metadata()).width).toBe(40)
  expect(shown.includes('Secret')).toBe(false)
  expect(await read(owner, upload.filePath)).toEqual(photo)
})

test('no host learns from a picture who reads, and remarks in the text stay with their writer', async () => {
  const owner = await service.visitor().signUp('flo@example.com')
  await owner.post('/api/auth/update-user', { image: 'http://this.site/flo.png' })
  const content = '---\nrating: 5\n---\nHello <!-- not to be read --> you'
  const { id } = await call(owner, 'note.create', { content })
  const { shareEncryptedUrl: token } = await call(owner, 'note.shareNote', { id })
  const reply = await open(service.visitor(), token)
  expect(reply).toMatchObject({
    author: { image: expect.stringMatching(/^\/default-avatars\//) },
    data: { content: 'Hello <!----> you' },
  })
})

test('a file in the trash is not named to visitors until it is restored', async () => {
  const { owner, id } = await ownerWithNote('dan@example.com')
  const { shareEncryptedUrl: token } = await call(owner, 'note.shareNote', { id })
  const reader = service.visitor()
  const attached = async () => (await open(reader, token)).data?.attachments ?? []
  const [file] = await attached()
  await call(owner, 'attachment.delete', { id: file?.id })
  expect(await attached()).toEqual([])
  await call(owner, 'attachment.restore', { ids: [file?.id] })
  expect(await attached()).toMatchObject([{ name: 'beans.txt' }])
})

test('a password and an end hold, and the password cannot be tried out', async () => {
  const { owner, id } = await ownerWithNote('bea@example.com')
  const early = service.visitor()
  const { shareEncryptedUrl } = await call(owner, 'note.shareNote', { id })
  const address = (await open(early, shareEncryptedUrl)).data?.attachments[0]?.path ?? ''
  expect((await early.fetch(address)).ok).toBe(true)
  const shared = await call(owner, 'note.shareNote', { id, password: '123456' })
  expect(shared).toMatchObject({ isShare: true, sharePassword: '123456', shareHasPassword: true })
  const token = shared.shareEncryptedUrl
  expect((await early.fetch(address)).status).toBe(401)
  const reader = service.visitor()
  for (const visitor of [reader, owner]) expect(await open(visitor, token)).toEqual({ hasPassword: true })
  const { data } = await open(reader, token, '123456')
  expect(data?.content).toContain('beans')
  const statusAfter = async (password: string) => {
    await call(owner, 'note.shareNote', { id, password })
    return (await reader.fetch(data?.attachments[0]?.path ?? '')).status
  }
  expect([await statusAfter('654321'), await statusAfter('123456')]).toEqual([401, 200])
  for (let guess = 0; guess < 10; guess++)
    expect(await open(reader, token, `00000${guess}`)).toEqual({ hasPassword: true })
  expect(await open(reader, token, '123456')).toMatch(/Too many attempts/)

  const ended = { id, expireAt: new Date(Date.now() - 1000).toISOString() }
  expect(await call(owner, 'note.shareNote', ended)).toMatchObject({ shareHasPassword: false })
  expect(await open(reader, token)).toEqual({ error: 'expired' })
  expect(await call(reader, 'note.shareNote', { id })).toContain('Unauthorized')
  const stranger = await service.visitor().signUp('cid@example.com')
  expect(await call(stranger, 'note.shareNote', { id })).toMatch(/does not exist/)
})

test('who tries ten passwords waits for an hour, and everybody else for a minute', async () => {
  const { owner, id } = await ownerWithNote('guarded@example.com')
  const { shareEncryptedUrl: token } = await call(owner, 'note.shareNote', { id, password: '123456' })
  const openFrom = async (address: string, typed: string) => {
    const input = { shareEncryptedUrl: token, password: typed }
    const headers = { 'x-forwarded-for': address }
    const { error, result } = await (
      await service.visitor().post('/trpc/note.publicDetail', { json: input }, headers)
    ).json()
    return error ? error.json.message : result.data.json.hasPassword
  }
  for (let guess = 0; guess < 10; guess++) await openFrom('10.0.0.1', `00000${guess}`)
  expect(await openFrom('10.0.0.1', '123456')).toBe('Too many attempts. Try again in an hour.')
  expect(await openFrom('10.0.0.2', '123456')).toBe('Too many attempts. Try again in a minute.')
  await call(owner, 'note.shareNote', { id, password: '654321' })
  expect(await openFrom('10.0.0.1', '654321')).toBe(true)
  for (let guess = 0; guess < 10; guess++) await openFrom('10.0.0.1', '000000')
  expect(await openFrom('10.0.0.1', '654321')).toBe(true)
  for (let guess = 0; guess < 10; guess++) await openFrom('10.0.0.1', `00000${guess}`)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61_000 })
  expect(await openFrom('10.0.0.1', '654321')).toBe('Too many attempts. Try again in an hour.')
  expect(await openFrom('10.0.0.2', '654321')).toBe(true)
  vi.setSystemTime(Date.now() + 3_600_000)
  expect(await openFrom('10.0.0.1', '654321')).toBe(true)
  vi.useRealTimers()
})
