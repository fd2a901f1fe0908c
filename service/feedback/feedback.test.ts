import { randomUUID } from 'node:crypto'
import { expect, test } from 'vitest'
import { setAdministrator } from '../accounts/administrators.ts'
import { openDatabase } from '../database/openDatabase.ts'
import { startService, type Visitor } from '../testService.ts'
import { newestReports } from './bugReports.ts'

const service = await startService()

async function call(visitor: Visitor, procedure: string, input?: object) {
  const answer = await (await visitor.post(`/trpc/${procedure}`, { json: input })).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

async function ask(visitor: Visitor, procedure: string, input?: object) {
  const query = input ? `?input=${encodeURIComponent(JSON.stringify({ json: input }))}` : ''
  const answer = await (await visitor.fetch(`/trpc/${procedure}${query}`)).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

async function upload(
  visitor: Visitor,
  name: string,
  type: string,
): Promise<{ id: string; filePath: string }> {
  const form = new FormData()
  form.append('file', new File(['pixels'], name, { type }))
  return (await visitor.fetch('/api/file/upload', { method: 'POST', body: form })).json()
}

const wish = { title: 'Longest notes', description: 'Sort them by length', category: 'AI' }

async function administrator(email: string) {
  const visitor = await service.visitor().signUp(email)
  const database = openDatabase(service.dataFolder)
  await setAdministrator(database, email, true)
  await database.destroy()
  return visitor
}

test('reports reach the administrator, and no endless ones', async () => {
  const ann = await service.visitor().signUp('ann@example.com')
  const logs = [{ level: 'error', message: 'Broken', time: '2026-12-27T10:00:00.000Z' }]
  const id = randomUUID()
  await call(ann, 'bugReport.create', { id, message: 'It brok', url: '/notes', logs })
  // Corrected, as its answer was lost.
  await call(ann, 'bugReport.create', { id, message: 'It broke', url: '/' })
  await call(ann, 'bugReport.create', { message: 'Again' })
  expect(await call(ann, 'bugReport.create', { message: 'x'.repeat(200_001) })).toMatch(/200,000/)
  expect(newestReports(service.dataFolder)).toMatchObject([
    { message: 'Again', logs: [] },
    { email: 'ann@example.com', message: 'It broke', url: '/notes', logs },
  ])
})

test('everybody has one vote on a request, and can take it back', async () => {
  const [bea, cid] = [
    await service.visitor().signUp('bea@example.com'),
    await service.visitor().signUp('cid@example.com'),
  ]
  const { id } = await call(bea, 'featureRequest.create', wish)
  await call(bea, 'featureRequest.vote', { id, value: 1 })
  await call(bea, 'featureRequest.vote', { id, value: 1 })
  const changed = await call(cid, 'featureRequest.vote', { id, value: -1 })
  expect(changed).toEqual({ score: 0, upvoteCount: 1, downvoteCount: 1, viewerVote: -1 })
  expect(await call(cid, 'featureRequest.vote', { id, value: 0 })).toMatchObject({ score: 1, viewerVote: 0 })

  const { id: other } = await call(cid, 'featureRequest.create', { ...wish, title: 'Shorter notes' })
  const titles = async (filters: object) =>
    (await ask(bea, 'featureRequest.list', filters)).items.map((item: { id: string }) => item.id)
  expect(await titles({ sort: 'newest' })).toEqual([other, id])
  expect(await titles({ sort: 'score' })).toEqual([id, other])
  expect(await titles({ category: 'MOBILE' })).toEqual([])
  expect(await ask(bea, 'featureRequest.list', { limit: 1 })).toMatchObject({ hasMore: true })
  expect(await call(cid, 'featureRequest.delete', { id })).toMatch(/does not exist/)
})

test('pictures of a request are its author’s own, and open for signed-in people while it is there', async () => {
  const [dan, eve] = [
    await service.visitor().signUp('dan@example.com'),
    await service.visitor().signUp('eve@example.com'),
  ]
  const picture = await upload(dan, 'beans.png', 'image/png')
  const secret = await upload(dan, 'secret.txt', 'text/plain')
  const attach = (visitor: Visitor, attachmentId: string) =>
    call(visitor, 'featureRequest.create', { ...wish, attachmentIds: [attachmentId] })
  expect(await attach(eve, picture.id)).toMatch(/own pictures/)
  expect(await attach(dan, secret.id)).toMatch(/own pictures/)

  await dan.post('/api/auth/update-user', { image: picture.filePath })
  const { id } = await attach(dan, picture.id)
  const seen = await ask(eve, 'featureRequest.detail', { id })
  for (const address of [seen.images[0].url, seen.author.image]) {
    expect(await (await eve.fetch(address)).text()).toBe('pixels')
    expect((await service.visitor().fetch(address)).status).toBe(401)
  }
  expect((await eve.fetch(picture.filePath)).status).toBe(404)

  // Setting another user's file as an avatar must not expose it.
  await eve.post('/api/auth/update-user', { image: secret.filePath })
  const { author } = await call(eve, 'featureRequest.create', wish)
  expect(author.image).toMatch(/^\/default-avatars\//)

  await dan.post('/api/auth/update-user', { image: '' })
  await call(dan, 'featureRequest.delete', { id })
  expect((await eve.fetch(seen.images[0].url)).status).toBe(404)
})

test('administrators alone place requests on the roadmap and hide them', async () => {
  const gil = await service.visitor().signUp('gil@example.com')
  const boss = await administrator('boss@example.com')
  const { id } = await call(gil, 'featureRequest.create', wish)
  for (const [procedure, input] of [
    ['adminUpdate', { id, roadmapStatus: 'PLANNED' }],
    ['adminUpdate', { id, hidden: true }],
    ['adminDelete', { id }],
  ] as const) {
    expect(await call(gil, `featureRequest.${procedure}`, input)).toMatch(/administrator/)
  }
  expect(await ask(gil, 'featureRequest.viewer')).toEqual({ isAdmin: false, voteWeight: 1 })
  expect(await ask(boss, 'featureRequest.viewer')).toEqual({ isAdmin: true, voteWeight: 1 })

  await call(boss, 'featureRequest.adminUpdate', { id, roadmapStatus: 'PLANNED' })
  expect(await ask(gil, 'featureRequest.roadmap')).toMatchObject([{ id, roadmapStatus: 'PLANNED' }])
  const comment = await call(gil, 'featureRequest.comments.create', { featureRequestId: id, body: 'Thanks!' })
  expect(await ask(boss, 'featureRequest.comments.list', { featureRequestId: id })).toMatchObject([
    { id: comment.id, body: 'Thanks!', author: { name: 'gil' } },
  ])

  await call(boss, 'featureRequest.adminUpdate', { id, hidden: true })
  expect(await ask(gil, 'featureRequest.roadmap')).toEqual([])
  expect(await ask(gil, 'featureRequest.detail', { id })).toMatch(/does not exist/)
})

test('what is sent again after a lost answer is there once, and nobody else changes it', async () => {
  const [hal, ivy] = [
    await service.visitor().signUp('hal@example.com'),
    await service.visitor().signUp('ivy@example.com'),
  ]
  const [id, commentId] = [randomUUID(), randomUUID()]
  const { id: attachmentId } = await upload(hal, 'notes.png', 'image/png')
  await call(hal, 'featureRequest.create', { ...wish, id, attachmentIds: [attachmentId] })
  const corrected = { ...wish, id, title: 'Shortest notes', attachmentIds: [attachmentId] }
  const request = await call(hal, 'featureRequest.create', corrected)
  expect(request).toMatchObject({ id, title: 'Shortest notes', images: [{ id: attachmentId }] })
  expect(await call(ivy, 'featureRequest.create', { ...wish, id })).toMatch(/does not exist/)

  const comment = { id: commentId, featureRequestId: id }
  await call(hal, 'featureRequest.comments.create', { ...comment, body: 'Pleas' })
  await call(hal, 'featureRequest.comments.create', { ...comment, body: 'Please' })
  await call(ivy, 'featureRequest.comments.create', { ...comment, body: 'No' })
  expect(await ask(ivy, 'featureRequest.detail', { id })).toEqual({
    ...request,
    canEdit: false,
    commentCount: 1,
  })
  const comments = await ask(hal, 'featureRequest.comments.list', { featureRequestId: id })
  expect(comments).toMatchObject([{ body: 'Please' }])
})
