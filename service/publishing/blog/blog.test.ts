import dns from 'node:dns/promises'
import { get, type IncomingMessage } from 'node:http'
import { syncBuiltinESMExports } from 'node:module'
import { afterAll, expect, test, vi } from 'vitest'
import { startCallers } from '../../testCallers.ts'
import { fillDisk } from '../../testFullDisk.ts'
import { startService } from '../../testService.ts'

const { as, signUp } = startCallers()
const visitor = as()

const resolveCname = vi.spyOn(dns, 'resolveCname')
syncBuiltinESMExports()
afterAll(() => {
  resolveCname.mockRestore()
  syncBuiltinESMExports()
})

/** A user with a public blog. */
async function blogger(username: string, changes = {}) {
  const owner = await signUp(username)
  const { title, description, theme, colorMode, showAvatar, showName, ...rest } = await owner.blog.settings()
  const { commentsEnabled, hidePoweredBy, customDomain, links } = rest
  const settings = { title, description, theme, colorMode, showAvatar, showName, links }
  const blog = {
    ...settings,
    commentsEnabled,
    hidePoweredBy,
    customDomain,
    username,
    enabled: true,
    ...changes,
  }
  await owner.blog.update(blog)
  const publish = async (content: string, type: 'QUENZ' | 'NOTE' = 'QUENZ') => {
    const { id } = await owner.note.create({ content, type })
    const note = await owner.note.setProfilePublication({ id, published: true })
    return { id, token: note.shareEncryptedUrl ?? '' }
  }
  return { owner, blog, publish }
}

const home = (slug: string, filters = {}) => visitor.blog.home({ slug, ...filters })

test('a blog is public once it is switched on, under a name of its own', async () => {
  const owner = await signUp('ann')
  expect(await owner.blog.settings()).toMatchObject({ username: '', enabled: false, title: 'ann' })
  const { id } = await owner.note.create({ content: 'Hello' })
  await expect(owner.note.setProfilePublication({ id, published: true })).rejects.toThrow(
    'blog_profile_not_public',
  )
  const { blog } = await blogger('bob', { links: [{ label: 'Boats', url: 'boats.example' }] })
  expect((await home('Bob')).profile).toMatchObject({
    username: 'bob',
    title: 'bob',
    isOwner: false,
    links: [{ label: 'Boats', url: 'https://boats.example' }],
  })
  await expect(owner.blog.update(blog)).rejects.toThrow('Unique constraint')
  expect((await home('ann')).profile).toBeNull()
})

test('a former name still leads to its blog, and nobody else gets it until the account is deleted', async () => {
  const service = await startService()
  const owner = await service.visitor().signUp('uma@example.com')
  const other = await service.visitor().signUp('other@example.com')
  const call = async (visitor: typeof owner, procedure: string, json: object) => {
    const { result, error } = await (await visitor.post(`/trpc/${procedure}`, { json })).json()
    return error ? error.json.message : result.data?.json
  }
  const settings = (await (await owner.fetch('/trpc/blog.settings')).json()).result.data.json
  const save = (changes: object) => call(owner, 'blog.update', { ...settings, enabled: true, ...changes })
  await save({ username: 'uma' })
  const { id } = await call(owner, 'note.create', { content: 'Still here' })
  const { shareEncryptedUrl: token } = await call(owner, 'note.setProfilePublication', {
    id,
    published: true,
  })
  await save({ username: 'uma_k' })
  await call(owner, 'account.updateProfile', { name: 'Uma', username: 'uma_l' })
  await owner.post('/api/auth/update-user', { username: 'uma_m' })

  const placeOf = async (path: string) => (await other.fetch(path)).headers.get('location')
  const feedOf = async (name: string) => (await other.fetch(`/api/blog/${name}/rss.xml`)).text()
  for (const former of ['Uma', 'uma_k', 'uma_l']) {
    expect(await placeOf(`/@${former}/n/${token}?x=1`)).toBe(`/@uma_m/n/${token}?x=1`)
    expect(await feedOf(former)).toContain(`/@uma_m/n/${token}</link>`)
    // The same for all names: with another ID, programs would show the post as a new one.
    expect(await feedOf(former)).toContain(`/share/${token}</guid>`)
  }
  const comment = { slug: 'uma', token, content: 'Read before you were renamed' }
  expect(await call(other, 'blog.comments.create', comment)).toMatchObject({ content: comment.content })

  // A real name that its owner wants to hide.
  expect(await save({ username: 'uma_m', closedNames: ['uma'] })).toMatchObject({
    formerNames: ['uma_l', 'uma_k', 'uma'],
    closedNames: ['uma'],
  })
  expect([await placeOf('/@uma'), await placeOf('/@uma_k')]).toEqual([null, '/@uma_m'])
  expect([await feedOf('uma'), await feedOf('uma_m')]).toEqual([
    expect.not.stringContaining('uma_m'),
    expect.not.stringContaining('@uma/'),
  ])

  const account = { name: 'Uma', email: 'new@example.com', password: 'correct horse' }
  const signUp = { ...account, displayUsername: 'uma' }
  expect([
    await call(other, 'account.updateProfile', { name: 'Uma', username: 'uma' }),
    (await other.post('/api/auth/update-user', { username: 'UMA' })).status,
    (await service.visitor().post('/api/auth/sign-up/email', signUp)).status,
  ]).toEqual(['USERNAME_TAKEN', 400, 400])

  await save({ username: 'uma' })
  expect([await placeOf('/@uma'), await placeOf('/@uma_m')]).toEqual([null, '/@uma'])
  await call(owner, 'account.delete', { confirmationEmail: 'uma@example.com' })
  const renamed = { name: 'Uma', username: 'uma_m' }
  expect(await call(other, 'account.updateProfile', renamed)).toMatchObject(renamed)
})

test('a name from before a blog was public does not lead to it', async () => {
  const { owner, blog } = await blogger('real_name', { enabled: false })
  await owner.blog.update({ ...blog, username: 'pen_name', enabled: true, closedNames: [] })
  expect((await home('real_name')).profile).toBeNull()
  expect(await owner.blog.settings()).toMatchObject({
    formerNames: ['real_name'],
    closedNames: ['real_name'],
  })
})

test('a name that was public leads to its blog, though it changed while the blog was off', async () => {
  const { owner, blog } = await blogger('before_pause')
  await owner.blog.update({ ...blog, enabled: false, closedNames: [] })
  await owner.account.updateProfile({ name: 'Ann', username: 'after_pause' })
  const { closedNames } = await owner.blog.settings()
  await owner.blog.update({ ...blog, username: 'after_pause', closedNames })
  expect((await home('before_pause')).profile).toMatchObject({ username: 'after_pause' })
})

test('a name that was taken back leads to its blog again only if it was public since', async () => {
  const { owner, blog } = await blogger('first', { enabled: false })
  const rename = (username: string) => owner.account.updateProfile({ name: 'Ann', username })
  await rename('second')
  await rename('first')
  await owner.blog.update({ ...blog, username: 'first', enabled: false, closedNames: [] })
  await rename('second')
  const { closedNames } = await owner.blog.settings()
  await owner.blog.update({ ...blog, username: 'second', enabled: true, closedNames })
  expect((await home('first')).profile).toBeNull()
  await rename('first')
  expect((await home('second')).profile).toMatchObject({ username: 'first' })
  await rename('third')
  expect((await home('first')).profile).toMatchObject({ username: 'third' })
})

test('posts are listed, filtered and searched, newest first', async () => {
  const { publish } = await blogger('cid')
  await publish('# Green tea\n\nSteep it [slowly](/x).\n\n#tea/green', 'NOTE')
  await publish('A <b>cup</b> of milk. #drinks')
  for (let number = 0; number < 11; number++) await publish(`Note ${number} #tea`)

  const first = await home('cid')
  expect(first).toMatchObject({ counts: { all: 13, articles: 1, notes: 12 }, totalPages: 2 })
  expect(first.posts[0]).toMatchObject({
    title: '',
    excerpt: 'Note 10',
    tags: [{ path: 'tea', name: 'tea' }],
  })
  expect(first.facets.tags[0]).toEqual({ path: 'tea', name: 'tea', count: 12 })
  // Beyond the last page are its posts.
  for (const page of [2, 3])
    expect((await home('cid', { page })).posts).toMatchObject([{ title: 'Green tea', type: 'NOTE' }])
  const titles = async (filters: object) =>
    (await home('cid', filters)).posts.map(({ title, excerpt }) => title || excerpt)
  expect(await titles({ kind: 'articles' })).toEqual(['Green tea'])
  expect(await titles({ tag: 'tea/green' })).toEqual(['Green tea'])
  expect(await titles({ query: 'MILK cup' })).toEqual(['A cup of milk.'])
  expect(await titles({ year: 1999 })).toEqual([])
  expect((await home('cid', { tag: 'drinks' })).counts).toEqual({ all: 1, articles: 0, notes: 1 })
})

test('the archive has a post in the year that its readers see above it', async () => {
  const { publish } = await blogger('noa')
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2030, 11, 31, 23, 30) })
  await publish('Happy new year')
  vi.useRealTimers()
  const yearsAt = async (timezoneOffset?: number) => (await home('noa', { timezoneOffset })).facets.years
  expect([await yearsAt(), await yearsAt(-60)]).toEqual([
    [{ year: 2030, count: 1 }],
    [{ year: 2031, count: 1 }],
  ])
})

test('what a page hides is found by no search, and stands in no list', async () => {
  const { publish } = await blogger('ivy')
  await publish('---\nrating: five\n---\nRoses <!-- # cheap --> for `<!-- you -->`')
  const found = async (query: string) => (await home('ivy', { query })).posts
  expect([await found('cheap'), await found('rating')]).toEqual([[], []])
  expect(await found('roses you')).toMatchObject([{ title: '', excerpt: expect.stringContaining('Roses') }])
})

test('what leaves the blog is gone, but for a link that its owner made', async () => {
  const { owner, publish, blog } = await blogger('dora')
  const { id, token } = await publish('First')
  const second = await publish('Second')
  const read = () => visitor.blog.post({ slug: 'dora', token })
  expect(await read()).toMatchObject({ navigation: { previous: null, next: { title: 'Second' } } })
  expect((await read()).data).not.toHaveProperty('id')
  expect(await owner.blog.post({ slug: 'dora', token })).toMatchObject({ canManage: true, data: { id } })
  expect(await visitor.blog.post({ slug: 'cid', token })).toEqual({ data: null })

  await owner.note.trash({ id: second.id })
  expect((await home('dora')).posts).toHaveLength(1)
  expect(await read()).toMatchObject({ navigation: { next: null } })

  await owner.note.setProfilePublication({ token, published: false })
  expect((await home('dora')).posts).toEqual([])
  expect(await read()).toEqual({ data: null })
  expect(await visitor.note.publicDetail({ shareEncryptedUrl: token })).toEqual({ data: null })

  const again = await owner.note.setProfilePublication({ id, published: true })
  expect(again).toMatchObject({ isShare: false, showOnProfile: true, shareEncryptedUrl: token })
  await owner.note.setProfilePublication({ id, published: false })
  const { shareEncryptedUrl } = await owner.note.shareNote({ id })
  expect(await visitor.note.publicDetail({ shareEncryptedUrl: token })).toEqual({ data: null })
  const post = { id: '', token: shareEncryptedUrl ?? '' }
  await owner.note.setProfilePublication({ ...post, published: true })
  const removed = await owner.note.setProfilePublication({ ...post, published: false })
  expect(removed).toMatchObject({ isShare: true, showOnProfile: false })
  const direct = await visitor.note.publicDetail({ shareEncryptedUrl: post.token })
  expect(direct).toMatchObject({ data: { content: 'First' }, authorProfile: { username: 'dora' } })

  await owner.note.setProfilePublication({ ...post, published: true })
  await owner.note.shareNote({ id, isCancel: true })
  expect((await home('dora')).posts).toEqual([])
  await owner.blog.update({ ...blog, enabled: false })
  expect((await home('dora')).profile).toBeNull()
})

test('what another device has thrown away gets no link, which nobody could open', async () => {
  const { owner, publish } = await blogger('zoe')
  const { id } = await publish('Thrown away')
  await owner.note.trash({ id })
  const refusal = 'This note is in the recycle bin.'
  await expect(owner.note.shareNote({ id })).rejects.toThrow(refusal)
  await expect(owner.note.setProfilePublication({ id, published: true })).rejects.toThrow(refusal)
  expect(await owner.note.setProfilePublication({ id, published: false })).toMatchObject({
    showOnProfile: false,
  })
  expect(await owner.note.shareNote({ id, isCancel: true })).toMatchObject({ isShare: false })
})

test('what leaves the trash is neither on the blog nor behind its link, unless its deletion is undone', async () => {
  const { owner, publish } = await blogger('tess')
  const back = { baseVersion: 0, trashed: false }
  const { restore, update, archive } = owner.note
  const ways: [(id: string) => Promise<unknown>, boolean][] = [
    [(id) => restore({ id }), false],
    [(id) => update({ id, ...back }), false],
    [(id) => archive({ id }), false],
    [(id) => restore({ id, isUndo: true }), true],
    [(id) => update({ id, ...back, isUndo: true }), true],
  ]
  for (const [takeOut, isPublic] of ways) {
    const { id, token } = await publish('Withdrawn')
    await owner.note.trash({ id })
    await takeOut(id)
    const [post, shared] = await Promise.all([
      visitor.blog.post({ slug: 'tess', token }),
      visitor.note.publicDetail({ shareEncryptedUrl: token }),
    ])
    expect([post.data !== null, shared.data !== null], `${takeOut}`).toEqual([isPublic, isPublic])
    // A link that has died must not open the note again.
    const again = await owner.note.setProfilePublication({ id, published: true })
    expect(again.shareEncryptedUrl === token, `${takeOut}`).toBe(isPublic)
  }
})

test('links between notes lead readers from post to post, and nowhere else', async () => {
  const { owner, publish } = await blogger('kim')
  const { id: secret } = await owner.note.create({ content: 'Not on the blog' })
  await owner.note.shareNote({ id: secret })
  const { id, token } = await publish('# Tides')
  const content =
    `[tides](/detail?id=${id} "T") [site](https://notes.example/detail?id=${id}#part) [secret](/detail?id=${secret}&from=x) ` +
    `[shop](https://shop.example/detail?id=42) https://notes.example/detail?id=${id} https://notes.example/detail?id=${secret}`
  const post = await publish(content)
  const path = `/@kim/n/${token}`
  expect((await visitor.blog.post({ slug: 'kim', token: post.token })).data?.content).toBe(
    `[tides](${path} "T") [site](${path}) [secret](#) [shop](https://shop.example/detail?id=42) ` +
      `https://notes.example${path} notes.example/detail?id=${secret}`,
  )
  expect((await owner.blog.post({ slug: 'kim', token: post.token })).data?.content).toBe(content)

  // Without its author, a note must not lead to their blog.
  await owner.note.shareNote({ id: post.id, showAuthor: false })
  const direct = await visitor.note.publicDetail({ shareEncryptedUrl: post.token })
  expect(JSON.stringify(direct)).not.toContain('@kim')
  expect(direct.publishedAt, 'hubs sort by it').toBeInstanceOf(Date)
})

test('on a full disk, people still take their blog offline, and withdraw or protect a link', async () => {
  const { owner, blog, publish } = await blogger('max')
  const { id } = await publish('Not for everybody')
  fillDisk()
  await expect(owner.note.create({ content: 'More' })).rejects.toThrow('disk')
  await owner.note.shareNote({ id, password: '123456' })
  expect((await home('max')).posts).toEqual([])
  expect(await owner.note.setProfilePublication({ id, published: false })).toMatchObject({
    showOnProfile: false,
  })
  await owner.blog.update({ ...blog, enabled: false })
  expect((await home('max')).profile).toBeNull()
})

test('a protected note asks before it becomes public', async () => {
  const { owner } = await blogger('eve')
  const { id } = await owner.note.create({ content: 'Secret' })
  await owner.note.shareNote({ id, password: '123456' })
  const publication = { id, published: true }
  await expect(owner.note.setProfilePublication(publication)).rejects.toThrow('confirmation_required')
  const published = await owner.note.setProfilePublication({ ...publication, confirmPublic: true })
  expect(published).toMatchObject({ showOnProfile: true, shareHasPassword: false })
  expect((await home('eve')).posts).toHaveLength(1)
  // Behind a password again, it is in no list.
  await owner.note.shareNote({ id, password: '123456' })
  expect((await home('eve')).posts).toEqual([])
  const stranger = await signUp('stranger')
  await expect(stranger.note.setProfilePublication({ id, published: false })).rejects.toThrow('not exist')
})

test('a hidden name is in no answer to visitors', async () => {
  const { owner, publish } = await blogger('fay', { title: 'Waves', showName: false, showAvatar: false })
  await owner.account.updateProfile({ name: 'Felicity Hidden', username: 'fay' })
  const { token } = await publish('By the sea')
  const { id } = await owner.note.create({ content: 'Only by its link' })
  const { shareEncryptedUrl = '' } = await owner.note.shareNote({ id })
  await owner.blog.comments.create({ slug: 'fay', token, content: 'Mine' })
  const answers = [
    await home('fay'),
    await visitor.blog.post({ slug: 'fay', token }),
    await visitor.note.publicDetail({ shareEncryptedUrl: token }),
    await visitor.blog.comments.list({ slug: 'fay', token }),
  ]
  expect(JSON.stringify(answers)).not.toContain('Felicity')
  // This link names its author, so it must not lead to the blog.
  const direct = await visitor.note.publicDetail({ shareEncryptedUrl: shareEncryptedUrl ?? '' })
  expect(direct).toMatchObject({ author: { name: 'Felicity Hidden' }, authorProfile: null })
})

test('readers follow and comment; the writer and the owner of the blog may delete', async () => {
  const { owner, blog, publish } = await blogger('gus')
  const post = { slug: 'gus', token: (await publish('Talk to me')).token }
  const [reader, other] = [await signUp('reader'), await signUp('other')]
  expect(await reader.blog.follow({ slug: 'gus' })).toEqual({ isFollowing: true, followerCount: 1 })
  expect((await reader.blog.home({ slug: 'gus' })).profile).toMatchObject({ isFollowing: true })
  const counts = async () => [
    (await reader.blog.settings()).followingCount,
    (await owner.blog.settings()).followerCount,
  ]
  expect(await counts()).toEqual([1, 1])
  await owner.blog.update({ ...blog, enabled: false })
  expect(await counts(), 'nobody finds the blog').toEqual([0, 1])
  await owner.blog.update({ ...blog, enabled: true })
  expect(await reader.blog.unfollow({ slug: 'gus' })).toEqual({ isFollowing: false, followerCount: 0 })

  await expect(visitor.blog.comments.create({ ...post, content: 'x' })).rejects.toThrow('Unauthorized')
  const { id } = await reader.blog.comments.create({ ...post, content: ' <b>Hi</b> ' })
  const listed = await other.blog.comments.list(post)
  expect(listed).toMatchObject([{ content: '<b>Hi</b>', author: { name: 'reader' }, canDelete: false }])
  await expect(other.blog.comments.delete({ id })).rejects.toThrow('no such comment')
  await reader.account.updateProfile({ name: 'gus', username: 'gus_' })
  await owner.blog.comments.create({ ...post, content: 'It is me' })
  expect(await visitor.blog.comments.list(post)).toMatchObject([
    { author: { name: 'gus' }, isByOwner: false },
    { author: { name: 'gus' }, isByOwner: true },
  ])
  await owner.blog.comments.delete({ id })
  expect(await reader.blog.comments.list(post)).toMatchObject([{ content: 'It is me' }])
  await owner.blog.update({ ...blog, commentsEnabled: false })
  await expect(reader.blog.comments.create({ ...post, content: 'x' })).rejects.toThrow('no such post')
})

test('a comment that is sent again is there once, and in nobody else’s name', async () => {
  const { publish } = await blogger('hux')
  const post = { slug: 'hux', token: (await publish('Talk to me')).token, id: crypto.randomUUID() }
  const [reader, next] = [await signUp('pia'), await signUp('quin')]
  const { readerId } = (await reader.blog.home({ slug: 'hux' })).profile ?? {}
  await reader.blog.comments.create({ ...post, readerId, content: 'Nise' })
  await reader.blog.comments.create({ ...post, readerId, content: 'Nice' })
  await next.blog.comments.create({ ...post, content: 'Mine now' })
  await expect(next.blog.comments.create({ ...post, readerId, content: 'x' })).rejects.toThrow('Unauthorized')
  await expect(next.blog.follow({ slug: 'hux', readerId })).rejects.toThrow('Unauthorized')
  expect(await visitor.blog.comments.list(post)).toMatchObject([{ content: 'Nice', author: { name: 'pia' } }])
})

test('people who know the password of a post read its comments and write some, and nobody else does', async () => {
  const { owner, publish } = await blogger('jan')
  const { id, token } = await publish('For friends')
  const post = { slug: 'jan', token }
  const friend = await signUp('friend')
  await owner.note.shareNote({ id, password: '123456' })
  await friend.blog.comments.create({ ...post, password: '123456', content: 'Thanks' })
  expect(await visitor.blog.comments.list({ ...post, password: '123456' })).toMatchObject([
    { content: 'Thanks' },
  ])
  expect(await owner.blog.comments.list(post)).toHaveLength(1)
  for (const password of [undefined, '', '654321']) {
    await expect(friend.blog.comments.list({ ...post, password })).rejects.toThrow('another password')
    const comment = { ...post, password, content: 'x' }
    await expect(friend.blog.comments.create(comment)).rejects.toThrow('another password')
  }
  await owner.note.shareNote({ id, password: '123456', expireAt: new Date(0) })
  await expect(friend.blog.comments.list({ ...post, password: '123456' })).rejects.toThrow('no such post')
})

test('a domain is verified by a record of its account, and loses that when it changes', async () => {
  const { owner, blog } = await blogger('hal', { customDomain: 'blog.hal.example' })
  // An unverified claim blocks no one, and can't be verified by another account's record.
  const { owner: thief, blog: stolen } = await blogger('thief', { customDomain: 'blog.hal.example' })
  const { target } = await owner.blog.domainStatus()
  expect(target).toMatch(/^[\da-f]{20}\.blogs\.example\.com$/)
  resolveCname.mockRejectedValueOnce(new Error('ENOTFOUND')).mockResolvedValue([target.toUpperCase()])
  const verify = (domain = 'blog.hal.example') => owner.blog.verifyDomain({ domain })
  await expect(verify()).rejects.toThrow('does not point')
  await expect(verify('other.example')).rejects.toThrow('does not point')
  expect(await verify()).toEqual({
    domain: 'blog.hal.example',
    verified: true,
    target,
  })
  await expect(thief.blog.verifyDomain({ domain: 'blog.hal.example' })).rejects.toThrow('does not point')
  await thief.blog.update({ ...stolen, customDomain: null })
  for (const customDomain of ['blogs.example.com', 'www.blogs.example.com']) {
    await expect(thief.blog.update({ ...stolen, customDomain })).rejects.toThrow('Unique constraint')
  }
  const buyer = await blogger('buyer', { customDomain: 'blog.hal.example' })
  const sold = await buyer.owner.blog.domainStatus()
  expect([sold.verified, (await owner.blog.domainStatus()).verified]).toEqual([false, true])
  resolveCname.mockResolvedValue([sold.target])
  await buyer.owner.blog.verifyDomain({ domain: 'blog.hal.example' })
  expect(await owner.blog.domainStatus()).toMatchObject({ verified: false })
  await owner.blog.update({ ...blog, customDomain: 'hål.example.' })
  expect(await owner.blog.domainStatus()).toMatchObject({ domain: 'xn--hl-yia.example', verified: false })
})

test('feeds, previews and the site map hold public posts only, whatever their texts hold', async () => {
  const service = await startService()
  const owner = await service.visitor().signUp('ida@example.com')
  const call = async (procedure: string, json: object) =>
    (await (await owner.post(`/trpc/${procedure}`, { json })).json()).result.data.json
  const settings = { title: 'Ida & <script>', description: '', theme: 'paper', colorMode: 'light', links: [] }
  const flags = {
    enabled: true,
    showAvatar: true,
    showName: true,
    commentsEnabled: true,
    hidePoweredBy: false,
  }
  await call('blog.update', { ...settings, ...flags, username: 'ida', customDomain: null })
  const upload = async (name: string) => {
    const body = new FormData()
    body.append('file', new Blob(['x'], { type: 'image/png' }), name)
    return (await owner.fetch('/api/file/upload', { method: 'POST', body })).json()
  }
  const [first, cover] = [await upload('sea.png'), await upload('boat.png')]
  const { id } = await call('note.create', {
    content: '# ]]>\\</title>\u0001\n\nText',
    attachmentIds: [first.id, cover.id],
  })
  await call('note.update', { id, baseVersion: 1, metadata: { coverUrl: cover.filePath } })
  const { shareEncryptedUrl: token } = await call('note.setProfilePublication', { id, published: true })

  const crawler = service.visitor()
  const read = async (path: string) => (await crawler.fetch(`/api/${path}`)).text()
  const rss = await read('blog/ida/rss.xml')
  expect(rss).toContain('<title>Ida &#38; &#60;script&#62;</title>')
  expect(rss).toContain('<title>]]&#62;&#60;/title&#62;</title>')
  expect(rss).toContain(`<link>${service.origin}/@ida/n/${token}</link>`)
  expect(await read('blog/ida/sitemap.xml')).toContain(`/@ida/n/${token}</loc>`)
  expect(JSON.parse(await read('blog/Ida/seo.json'))).toMatchObject({
    kind: 'blog',
    author: 'ida',
  })
  expect(JSON.parse(await read(`blog/ida/${token}/seo.json`))).toMatchObject({
    kind: 'article',
    siteTitle: 'Ida & <script>',
    description: 'Text',
    image: expect.stringContaining(cover.filePath),
  })

  const customDomain = 'ida.example'
  await call('blog.update', { ...settings, ...flags, username: 'ida', customDomain })
  // `fetch` names the host itself.
  const open = (path = '/') =>
    new Promise<IncomingMessage>((resolve) =>
      get(service.origin + path, { headers: { host: customDomain } }, resolve),
    )
  expect((await open()).statusCode).toBe(200)
  const { target } = (await (await owner.fetch('/trpc/blog.domainStatus')).json()).result.data.json
  resolveCname.mockResolvedValue([target])
  await call('blog.verifyDomain', { domain: customDomain })
  expect((await open()).headers.location).toBe('/@ida')
  // A session would go along to a later owner of the domain.
  expect((await open('/notes?a=b')).headers.location).toBe(`${service.origin}/notes?a=b`)
  expect((await open('/@ida')).headers.location).toBeUndefined()

  const corrected = await call('note.update', { id, baseVersion: 2, content: 'Corrected' })
  const { user } = await (await owner.fetch('/api/auth/get-session')).json()
  expect(await read(`rss/${user.id}/atom`)).toContain(
    `<updated>${corrected.updatedAt}</updated>\n<summary>Corrected</summary>`,
  )

  await call('note.shareNote', { id, password: '123456' })
  expect(await read('blog/ida/rss.xml')).not.toContain('<item>')
  expect((await crawler.fetch(`/api/blog/ida/${token}/seo.json`)).status).toBe(404)
  expect((await crawler.fetch('/api/blog/nobody/rss.xml')).status).toBe(404)
})
