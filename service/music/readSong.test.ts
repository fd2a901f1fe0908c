import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { writeSealed } from '../administration/workspaceSettings.ts'
import { openDatabase } from '../database/openDatabase.ts'
import { startService } from '../testService.ts'
import { taggedSong } from './taggedSong.ts'

const service = await startService()
const ada = await service.visitor().signUp('ada@example.com')
const pixels = { create: { width: 40, height: 40, channels: 3, background: 'tomato' } } as const
const cover = await sharp(pixels).png().toBuffer()

async function upload(content: Buffer): Promise<string> {
  const form = new FormData()
  form.set('file', new File([new Uint8Array(content)], 'song.mp3', { type: 'audio/mpeg' }))
  return (await (await ada.fetch('/api/file/upload', { method: 'POST', body: form })).json()).filePath
}

async function songOf(filePath: string, visitor = ada) {
  const input = encodeURIComponent(JSON.stringify({ json: { filePath } }))
  const answer = await visitor.fetch(`/trpc/public.musicMetadata?input=${input}`)
  return (await answer.json()).result.data.json
}

async function call(procedure: string, input: object) {
  return (await (await ada.post(`/trpc/${procedure}`, { json: input })).json()).result.data.json
}

test('a song names its title, its artist and its cover, to those who may hear it', async () => {
  const path = await upload(taggedSong({ title: 'Löwenzahn', artist: 'The Beans', cover }))
  const song = { trackName: 'Löwenzahn', artists: ['The Beans'], coverUrl: `${path}?cover=true` }
  expect(await songOf(path)).toEqual(song)
  expect(await songOf(path), 'kept with the file').toEqual(song)
  const picture = await ada.fetch(song.coverUrl)
  expect([
    picture.headers.get('content-type'),
    (await sharp(await picture.arrayBuffer()).metadata()).width,
  ]).toEqual(['image/webp', 40])
  expect(await songOf(path, service.visitor())).toEqual({})
  expect((await service.visitor().fetch(song.coverUrl)).status).toBe(401)
})

test('readers of a shared note learn the title of its song, but not of a recording, which may be a place', async () => {
  const titles = []
  for (const artist of ['Ann', '']) {
    const content = `![](${await upload(taggedSong({ title: 'Main Street 5', artist }))})`
    const { id } = await call('note.create', { content })
    const { shareEncryptedUrl } = await call('note.shareNote', { id })
    const { data } = await call('note.publicDetail', { shareEncryptedUrl })
    const [path = ''] = /\/api[^)]+/.exec(data.content) ?? []
    titles.push((await songOf(path, service.visitor())).trackName)
  }
  expect(titles).toEqual(['Main Street 5', undefined])
})

test.each([
  [
    'markup for a title',
    taggedSong({ title: '<img src=x onerror=alert(1)>', artist: '' }),
    { trackName: null, artists: [] },
  ],
  [
    'a cover that is no picture',
    taggedSong({ title: 'Rain', artist: 'Ann', cover: Buffer.from('<svg onload="x"/>') }),
    { trackName: 'Rain', artists: ['Ann'] },
  ],
  ['a broken file', Buffer.from('no song'), { trackName: null, artists: [] }],
])('%s is left out', async (_, content, song) => {
  const path = await upload(content)
  expect(await songOf(path)).toEqual(song)
  expect((await ada.fetch(`${path}?cover=true`)).status).toBe(404)
})

test('the music provider is asked for a cover until it has answered, also of a song that was known before, but not of a recording', async () => {
  const path = await upload(taggedSong({ title: 'Rain', artist: 'Ann' }))
  const recording = await upload(taggedSong({ title: 'Call with Dr. Weber', artist: '' }))
  await songOf(path)
  const database = openDatabase(service.dataFolder)
  for (const key of ['spotifyConsumerKey', 'spotifyConsumerSecret']) await writeSealed(database, key, 'x')
  await database.destroy()
  const answers = [
    Response.error(),
    Response.json({ access_token: 'x' }),
    Response.json({ tracks: { items: [] } }),
  ]
  const { fetch } = globalThis
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const asked = vi.spyOn(globalThis, 'fetch').mockImplementation(async (target, init) => {
    if (String(target).startsWith(service.origin)) return fetch(target, init)
    return answers.shift() ?? Response.error()
  })
  for (let view = 0; view < 4; view++) await songOf(path)
  await songOf(recording)
  const outside = asked.mock.calls.filter(([target]) => !String(target).startsWith(service.origin))
  asked.mockRestore()
  log.mockRestore()
  expect(outside).toHaveLength(3)
})
