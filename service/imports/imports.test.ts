import { crc32 } from 'node:zlib'
import { strToU8, type Zippable, zipSync } from 'fflate'
import { expect, test } from 'vitest'
import type { AttachmentListPage, ResourceFolder } from '../../src/contracts/files/resource.ts'
import type { Note } from '../../src/contracts/notes/note.ts'
import { localTime } from '../notes/localTime.ts'
import { startService, type Visitor } from '../testService.ts'
import { readProperties, writesDayFirst } from './convert/frontMatter.ts'
import { allNotes, call, importArchive, upload } from './testImports.ts'

const service = await startService()
let people = 0
const newcomer = () => service.visitor().signUp(`person${++people}@example.com`)

const text = (content: string): Zippable[string] => [
  strToU8(content),
  { mtime: new Date(2020, 1, 3, 4, 5, 6) },
]
const picture = strToU8('picture')

/** The notes that come from an archive, by their first line. */
async function notesFrom(source: string, files: Zippable, choice?: object) {
  const visitor = await newcomer()
  const job = await importArchive(visitor, source, files, choice)
  const notes = await allNotes(visitor)
  return {
    job,
    visitor,
    notes,
    note: (start: string) => notes.find(({ content }) => content.startsWith(start)),
  }
}

test('a vault comes with its links, files, tags and dates', async () => {
  const { job, note } = await notesFrom('OBSIDIAN', {
    'Vault/.obsidian/app.json': text('{}'),
    'Vault/Work/Big plans/Plan.md': text(
      '---\ntitle: "The plan"\ntags: [idea, a/b c]\ncreated: 2019-05-06T07:08:09Z\nrating: 5\n---\n' +
        'See [[Beans|the beans]], ![[beans.png|300]] and ==all== of `[[Beans]]`, #42 #ff8800 #real\n\n' +
        '> [!warning] Careful\n> Hot',
    ),
    'Vault/Beans.md': text(
      '---\nupdated: 2024-03-05 23:40\nrating: 1\n---\n# Beans\n\nBack to [plan](Work/Big%20plans/Plan.md) or [by name](Plan.md#top), [[gone]]',
    ),
    'Vault/img/beans.PNG': picture,
    'Vault/img/beans.png': picture,
  })
  expect(job).toMatchObject({
    status: 'COMPLETED',
    detectedNoteCount: 2,
    importedNoteCount: 2,
    detectedAssetCount: 2,
    importedAssetCount: 2,
    progress: 100,
  })
  const [plan, beans] = [note('# The plan'), note('# Beans')]
  const [attached] = plan?.attachments ?? []
  expect(attached).toMatchObject({ name: 'beans.png', mime: 'image/png' })
  expect(plan).toMatchObject({
    type: 'NOTE',
    title: null,
    createdAt: new Date('2019-05-06T07:08:09Z'),
    tagPaths: ['real', 'Work/Big-plans', 'idea', 'a/b-c'],
    references: [{ toNoteId: beans?.id }],
  })
  expect(plan?.content).toBe(
    `# The plan\n\nSee [the beans](/detail?id=${beans?.id}), ` +
      `<img src="${attached?.path}" alt="beans.png" width="300" /> and <mark>all</mark> of \`[[Beans]]\`, \\#42 \\#ff8800 #real\n\n` +
      '<callout icon="⚠️">\n\n**Careful**\n\nHot\n\n</callout>\n\n```yaml\nrating: 5\n```\n\n#Work/Big-plans #idea #a/b-c',
  )
  expect(beans?.content).toBe(
    `# Beans\n\nBack to [plan](/detail?id=${plan?.id}) or [by name](/detail?id=${plan?.id}), [[gone]]\n\n\`\`\`yaml\nrating: 1\n\`\`\``,
  )
  // In Paris.
  expect(beans?.createdAt).toEqual(new Date('2020-02-03T03:05:06Z'))
  expect(beans?.updatedAt).toEqual(new Date('2024-03-05T22:40Z'))
})

test('a heading that the name of the file has with its day stands once', async () => {
  for (const [heading, content] of [
    ['# To the *sea*', '# 2019-05-04 To the sea\n\nWe went.'],
    ['To the sea', '# 2019-05-04 To the sea\n\nWe went.'],
    ['# Beach', '# 2019-05-04 To the sea\n\n# Beach\n\nWe went.'],
  ]) {
    const { notes } = await notesFrom('GENERIC', {
      '2019-05-04 To the sea.md': text(`${heading}\n\nWe went.`),
    })
    expect(notes[0]?.content).toBe(content)
  }
})

test('a heading below a line of tags stands once', async () => {
  const content = '#family #home/garden\n\n# Beans\n\nIn May.'
  const { notes } = await notesFrom('OBSIDIAN', { 'Beans.md': text(content) })
  expect(notes[0]?.content).toBe(content)
})

test('people choose what becomes of the folders', async () => {
  const files = { 'a/One.txt': text('first'), 'Two.md': text('second') }
  const { note } = await notesFrom('GENERIC', files, { folderMode: 'ROOT_TAG', rootTagPath: 'Old' })
  expect(note('# One')?.tagPaths).toEqual(['Old/a'])
})

test('pages lose their ids, and tables of pages become tables', async () => {
  const id = 'd'.repeat(32)
  const inner = zipSync({
    [`Home ${id}.md`]: text(
      `# Home\n\nStatus: Done\nTags: garden, beds\n\n<aside>\n🌱 Water it\n\n</aside>\n\n[Tasks](Home%20${id}/Tasks%20${id}.csv) [zip](Home%20${id}/old.zip)`,
    ),
    [`Home ${id}/Tasks ${id}.csv`]: text('Name\nOne'),
    [`Home ${id}/Tasks ${id}_all.csv`]: text('Name,Done\n"One, or\ntwo",_Yes_ https://x.example/~ann?v=_a\n'),
    [`Home ${id}/old.zip`]: zipSync({ 'x.md': text('x') }),
  })
  const { note, notes } = await notesFrom('NOTION', { 'Export-1-Part-1.zip': inner })
  expect(notes).toHaveLength(2)
  expect(note('# Tasks')?.content).toBe(
    '# Tasks\n\n| Name | Done |\n| --- | --- |\n| One, or<br>two | \\_Yes\\_ https://x.example/~ann?v=_a |\n\n#Home',
  )
  expect(note('# Home')?.content).toMatch(
    /^# Home\n\n<callout icon="🌱">\n\nWater it\n\n<\/callout>\n\n.+\n\n```yaml\nStatus: Done\n```\n\n/,
  )
  expect(note('# Home')?.tagPaths).toEqual(['garden', 'beds'])
  expect(note('# Home')?.content).toContain(`[Tasks](/detail?id=${note('# Tasks')?.id})`)
  expect(note('# Home')?.attachments).toMatchObject([{ name: 'old.zip' }])
})

test('notebooks come with their resources', async () => {
  const { note } = await notesFrom('JOPLIN', {
    '_resources/ab.jpg': picture,
    '_resources/ab.JPG': picture,
    'Trips/Rome.md': text(
      'Rome\n\n<img src="../_resources/ab.jpg" width="10"/> ![](https://x.example/y.png)',
    ),
  })
  const rome = note('Rome')
  expect(rome?.attachments).toMatchObject([{ name: 'ab.jpg' }])
  expect(rome?.content).toBe(
    `Rome\n\n<img src="${rome?.attachments[0]?.path}" width="10"/> ![](https://x.example/y.png)\n\n#Trips`,
  )
})

test('lines that the other program showed as lines stay lines', async () => {
  const written = 'one \ntwo `a\nb`\n[[x]]\\\n> quoted\n> more\n\n- item\n  goes on\n\n| a |\n|---|\n| b |'
  const kept =
    'one   \ntwo `a\nb`  \n[[x]]\\\n> quoted  \n> more\n\n- item  \n  goes on\n\n| a |\n|---|\n| b |'
  for (const [source, name, content] of [
    ['OBSIDIAN', 'a.md', kept],
    ['GENERIC', 'a.txt', kept],
    ['GENERIC', 'a.md', written],
  ] as const) {
    const { notes } = await notesFrom(source, { [name]: text(written) })
    expect(notes[0]?.content).toBe(`# a\n\n${content}`)
  }
})

test.each([
  ['a.txt', 'In D:\\_build `\\_a` and 2*pi*r', 'In D:\\\\\\_build `\\_a` and 2\\*pi\\*r'],
  ['a.txt', 'C:\\a\\\nC:\\Max M\\.b', 'C:\\\\a\\\\  \nC:\\\\Max M\\\\.b'],
  ['a.txt', '+ 50 Pay\n- 20 Rent\n+ 5 Interest', '\\+ 50 Pay  \n\\- 20 Rent  \n\\+ 5 Interest'],
  ['a.txt', 'Rent 500\n-----\nSum', 'Rent 500  \n\\-----  \nSum'],
  ['a.txt', '14. January\n18. January', '14\\. January  \n18\\. January'],
  ['a.md', '\n    if (a) {\n        b\n    }', '    if (a) {\n        b\n    }'],
  ['20240105 Deploy.md', 'Deploy\n\n    a\n    b', '    a\n    b'],
])('%s keeps what Markdown would drop', async (name, written, content) => {
  const { notes } = await notesFrom('GENERIC', { [name]: text(written) })
  expect(notes[0]?.content).toBe(`# ${name.replace(/\.\w+$/, '')}\n\n${content}`)
})

test('songs in text files keep their chords above the words', async () => {
  const { notes } = await notesFrom('GENERIC', { 'a.txt': text('Verse\n\n     C\nOn the tide\n  F') })
  expect(notes[0]?.content).toBe('# a\n\nVerse\n\n&#x20;    C  \nOn the tide  \n&#x20; F')
})

test('an export comes back as it was, and adds nothing where its notes still are', async () => {
  const author = await newcomer()
  const form = new FormData()
  form.append('file', new Blob(['picture']), 'a (1).png')
  const file = await (await author.fetch('/api/file/upload', { method: 'POST', body: form })).json()
  const first = await call<Note>(author, 'note.create', { content: 'first #42\r\n', title: 'T' })
  const second = await call<Note>(author, 'note.create', {
    content: `![a](${file.filePath}), [T](/detail?id=${first.id})`,
    attachmentIds: [file.id],
    references: [first.id],
  })
  const metadata = { outline: 'x'.repeat(70_000) }
  await call(author, 'note.update', { id: second.id, baseVersion: 1, isTop: true, metadata })

  const recordOf = (note: Note, files: string[]) => {
    const references = note.references.map(({ toNoteId }) => toNoteId)
    return JSON.stringify({ ...note, quenzo: 1, files, references })
  }
  const place = 'files/a (1).png'
  const [one, two] = await allNotes(author)
  if (!one || !two) throw new Error('Two notes were written')
  const archive = {
    'T.md': [strToU8('# T\n\nfirst #42\r\n'), { comment: recordOf(one, []) }],
    [place]: strToU8('picture'),
    'details/a.json': strToU8(recordOf(two, [place])),
    'a.md': [
      strToU8(`![a](files/a%20%281%29.png), [T](/detail?id=${first.id})`),
      { comment: '{"quenzo":1,"details":"details/a.json"}' },
    ],
  } satisfies Zippable

  expect(await importArchive(author, 'QUENZO', archive)).toMatchObject({
    skippedNoteCount: 2,
    importedNoteCount: 0,
    importedAssetCount: 0,
  })
  // Unpacked and packed again, an archive has no comments.
  const packedAgain = {
    'T.md': archive['T.md'][0],
    [place]: archive[place],
    'a.md': archive['a.md'][0],
    'details/a.json': archive['details/a.json'],
    'details/all/1.json': strToU8(
      JSON.stringify({ 'T.md': archive['T.md'][1].comment, 'a.md': archive['a.md'][1].comment }),
    ),
    'details/all/2.json': strToU8('{"damaged'),
  }
  expect(await importArchive(author, 'QUENZO', packedAgain)).toMatchObject({ skippedNoteCount: 2 })
  const reader = await newcomer()
  const inFolders = Object.entries(packedAgain).map(([path, file]) => [`Backup/notes/${path}`, file])
  await importArchive(reader, 'QUENZO', { ...Object.fromEntries(inFolders), 'Backup/notes.zip': picture })
  const [copy, other] = await allNotes(reader)
  const same = ({ type, title, isTop, metadata, createdAt, updatedAt }: Note) => ({
    ...{ type, title, isTop, metadata, createdAt, updatedAt },
  })
  expect(copy).toMatchObject({ ...same(one), content: one.content })
  expect(other).toMatchObject({ ...same(two), references: [{ toNoteId: copy?.id }] })
  const [attached] = other?.attachments ?? []
  expect(other?.content).toBe(`![a](${attached?.path}), [T](/detail?id=${copy?.id})`)
  expect(attached?.name).toBe('a (1).png')
})

test('a title from an older version is cut, between two characters', async () => {
  const author = await newcomer()
  await call(author, 'note.create', { content: 'old' })
  const [note] = await allNotes(author)
  const record = { ...note, quenzo: 1, files: [], references: [], title: `a${'🌱'.repeat(900)}` }
  const reader = await newcomer()
  await importArchive(reader, 'QUENZO', { 'a.md': [strToU8('old'), { comment: JSON.stringify(record) }] })
  expect(await allNotes(reader)).toMatchObject([{ title: `a${'🌱'.repeat(499)}`, content: 'old' }])
})

test('the same archive adds nothing, unless its notes are in the trash', async () => {
  const files = { 'One.md': text('![](a.png)'), 'a.png': picture, 'loose.png': picture }
  const { visitor, job } = await notesFrom('GENERIC', files)
  const again = await importArchive(visitor, 'GENERIC', files)
  expect(again).toMatchObject({ importedNoteCount: 0, skippedNoteCount: 1, importedAssetCount: 0 })
  expect(await call(visitor, 'import.deleteImportedData', { jobId: job.id })).toMatchObject({
    status: 'CANCELLED',
    errorCode: 'IMPORT_REMOVED',
  })
  expect(await allNotes(visitor)).toEqual([])
  expect(await importArchive(visitor, 'GENERIC', files)).toMatchObject({
    importedNoteCount: 1,
    importedAssetCount: 2,
  })
})

test('a removed import comes back, but for what was in the trash before', async () => {
  const files = { 'One.md': text('one'), 'Two.md': text('two'), 'loose.png': picture }
  const { visitor, job } = await notesFrom('GENERIC', files)
  const before = await allNotes(visitor)
  await call(visitor, 'note.trash', { id: before[0]?.id })
  const { id: jobId } = job
  const folder = await call<ResourceFolder>(visitor, 'resourceFolder.create', { name: 'Box', parentPath: '' })
  const listed = await call<AttachmentListPage>(visitor, 'attachment.list', {})
  const ids = listed.items.map(({ id }) => id)
  await call(visitor, 'attachment.move', { ids, folderId: folder.id })
  await call(visitor, 'import.deleteImportedData', { jobId })
  expect(await allNotes(visitor)).toEqual([])
  await call(visitor, 'resourceFolder.delete', { id: folder.id })
  expect(await call(visitor, 'import.restoreImportedData', { jobId })).toEqual(job)
  expect(await allNotes(visitor)).toEqual(before.slice(1))
  const { items } = await call<AttachmentListPage>(visitor, 'attachment.list', {})
  expect(items).toMatchObject([{ folderPath: 'Box', folderId: expect.any(String) }])
})

test('names lead nowhere, and what cannot be read says why', async () => {
  const visitor = await newcomer()
  const climbing = { '../../../tmp/climbed.md': text('up'), '/etc/x.png': picture, 'a\\..\\b.md': text('b') }
  expect(await importArchive(visitor, 'GENERIC', climbing)).toMatchObject({ importedNoteCount: 2 })

  const protectedArchive = zipSync({ 'a.md': text('a') })
  const view = new DataView(protectedArchive.buffer)
  const directory = protectedArchive.findIndex((_, index) => view.getUint32(index, true) === 0x02014b50)
  view.setUint16(directory + 8, 1, true)
  for (const [source, archive, errorCode] of [
    ['GENERIC', protectedArchive, 'SCAN_FAILED_PASSWORD'],
    ['OBSIDIAN', zipSync({ 'a.png': picture }), 'SCAN_FAILED_NO_NOTES'],
    ['QUENZO', strToU8('no archive'), 'SCAN_FAILED_UNREADABLE'],
  ] as const) {
    expect(await upload(visitor, source, archive)).toMatchObject({ status: 'SCAN_FAILED', errorCode })
  }
})

test('nothing is lost without a word', async () => {
  const damaged = zipSync({
    '.NET.md': text('dotted'),
    './Plan.md': text('one'),
    'Plan.md': text('two'),
    'Bad.md': [strToU8('damaged text'), { level: 0 }],
  })
  // Deflated, says the directory, but it is not.
  const view = new DataView(damaged.buffer)
  const entries = [...damaged.keys()].filter(
    (index) => index + 4 <= damaged.length && view.getUint32(index, true) === 0x02014b50,
  )
  view.setUint16((entries.at(-1) ?? 0) + 10, 8, true)
  const visitor = await newcomer()
  expect(await importArchive(visitor, 'GENERIC', damaged)).toMatchObject({
    status: 'COMPLETED',
    errorCode: 'IMPORT_INCOMPLETE',
    importedNoteCount: 3,
  })
  const contents = (await allNotes(visitor)).map(({ content }) => content)
  expect(contents.sort()).toEqual(['# .NET\n\ndotted', '# Plan\n\none', '# Plan (1)\n\ntwo'].sort())
})

test('a damaged archive brings what is whole, and a good one then the rest', async () => {
  const visitor = await newcomer()
  const files = { 'Trip.md': text('![](a.png)'), 'a.png': [picture, { level: 0 }] } satisfies Zippable
  const damaged = zipSync(files)
  damaged[Buffer.from(damaged).indexOf('picture')] = 0
  expect(await importArchive(visitor, 'GENERIC', damaged)).toMatchObject({ errorCode: 'IMPORT_INCOMPLETE' })
  const incomplete = [{ content: '# Trip\n\n![](a.png)', attachments: [] }]
  expect(await allNotes(visitor)).toMatchObject(incomplete)
  expect(await importArchive(visitor, 'GENERIC', damaged)).toMatchObject({
    ...{ errorCode: 'IMPORT_INCOMPLETE', importedNoteCount: 0, skippedNoteCount: 1 },
  })
  expect(await allNotes(visitor)).toMatchObject(incomplete)
  expect(await importArchive(visitor, 'GENERIC', files)).toMatchObject({ importedNoteCount: 1 })
  expect((await allNotes(visitor)).map(({ attachments }) => attachments.length).sort()).toEqual([0, 1])
})

test('a damaged file is noticed, whatever its name', async () => {
  const visitor = await newcomer()
  for (const [source, name] of [
    ['GENERIC', 'a-Part-1.zip'],
    // Without it, notes come without their dates and pins.
    ['QUENZO', 'details/all/1.json'],
  ] as const) {
    const damaged = zipSync({ 'One.md': text('one'), [name]: [picture, { level: 0 }] })
    damaged[Buffer.from(damaged).indexOf('picture')] = 0
    const job = await importArchive(visitor, source, damaged)
    expect(job).toMatchObject({ errorCode: 'IMPORT_INCOMPLETE', importedAssetCount: 0 })
  }
})

const recordOf = (more: object) =>
  JSON.stringify({
    ...{ quenzo: 1, type: 'QUENZ', title: null, createdAt: 1, updatedAt: 1, isTop: false, archived: false },
    ...{ files: [], references: [], metadata: {} },
    ...more,
  })

test('an own text keeps the words that look like the place of a file', async () => {
  const words = 'Not files/b.png, but ![](files/b.png)'
  const link = { at: 25, place: 'files/b.png' }
  const { note } = await notesFrom('QUENZO', {
    'a.md': [strToU8(words), { comment: recordOf({ id: 'a', links: [link] }) }],
    'b.md': [strToU8(`Changed since. ${words}`), { comment: recordOf({ id: 'b', links: [link] }) }],
    'c.md': [strToU8(`Older. ${words}`), { comment: recordOf({ id: 'c', shown: ['files/c.png'] }) }],
    'files/b.png': picture,
    'files/c.png': picture,
  })
  expect(note('Not')?.content).toMatch(/^Not files\/b\.png, but !\[\]\(\/api\/file\/\S+\)$/)
  expect(note('Changed')?.content).toMatch(/but !\[\]\(\/api\/file\/\S+\)$/)
  expect(note('Older')?.content).toBe(`Older. ${words}`)
})

test('links to the files of notes lead to the notes again', async () => {
  const link = { at: 4, place: 'b 1.md' }
  const { note } = await notesFrom('QUENZO', {
    'a.md': [strToU8('[b](b%201.md) b%201.md'), { comment: recordOf({ id: 'a', links: [link] }) }],
    'b 1.md': [strToU8('b'), { comment: recordOf({ id: 'b' }) }],
    'c.md': [strToU8('Edited [b](b%201.md) [a](a.md)'), { comment: recordOf({ id: 'c', links: [link] }) }],
    'd.md': strToU8('Bare [b][1] [x](x.md)\n\n[1]: b%201.md'),
  })
  const address = `/detail?id=${note('b')?.id}`
  expect(note('[b]')?.content).toBe(`[b](${address}) b%201.md`)
  expect(note('Edited')?.content).toBe(`Edited [b](${address}) [a](a.md)`)
  expect(note('Bare')?.content).toBe(`Bare [b][1] [x](x.md)\n\n[1]: ${address}`)
})

test('a note comes once, also after one to which it links was renamed, and again if it was edited', async () => {
  const visitor = await newcomer()
  const count = async (name: string, written: string, content = written) => {
    const unlinked = { from: crc32(written), crc32: 1, size: 1 }
    await importArchive(visitor, 'QUENZO', {
      'a.md': [strToU8(content), { comment: recordOf({ id: 'a', unlinked }) }],
      [name]: [strToU8('b'), { comment: recordOf({ id: 'b' }) }],
    })
    return (await allNotes(visitor)).length
  }
  expect(await count('b.md', '[b](b.md)')).toBe(2)
  expect(await count('c.md', '[b](c.md)')).toBe(2)
  expect(await count('c.md', '[b](c.md)', 'Edited [b](c.md)')).toBe(3)
})

test.each([
  ['a file', '![](files/a.png)', undefined],
  ['another note', '[b](b.md)', { crc32: 1, size: 1 }],
])('a note with %s that came from an archive of an older version comes once', async (_, written, older) => {
  const visitor = await newcomer()
  const from = crc32(written)
  for (const unlinked of [older && { from, ...older }, { from, crc32: 2, size: 2, older }]) {
    const comment = recordOf({ id: 'a', unlinked })
    await importArchive(visitor, 'QUENZO', { 'a.md': [strToU8(written), { comment }] })
  }
  expect(await allNotes(visitor)).toHaveLength(1)
})

test('notes that move back are not there twice, unless somebody has edited them elsewhere', async () => {
  const [author, reader, third] = [await newcomer(), await newcomer(), await newcomer()]
  const { id } = await call<Note>(author, 'note.create', { content: 'first' })
  const move = async (from: Visitor, to: Visitor) => {
    const [note] = await allNotes(from)
    const comment = JSON.stringify({ ...note, quenzo: 1, files: [], references: [] })
    await importArchive(to, 'QUENZO', { 'a.md': [strToU8(note?.content ?? ''), { comment }] })
    return allNotes(to)
  }
  const [copy] = await move(author, reader)
  expect(await move(reader, author)).toMatchObject([{ id }])
  await move(reader, third)
  expect(await move(third, reader)).toMatchObject([{ id: copy?.id }])
  await call(reader, 'note.update', { id: copy?.id, baseVersion: 1, content: 'first, and more' })
  expect(await move(reader, author)).toHaveLength(2)
})

test('a file keeps what its record says, as far as an upload could say it', async () => {
  const voice = { isUserVoiceRecording: true, audioDuration: '03:07', audioDurationSeconds: 187 }
  const recordOfFile = (id: string, more: object) => ({
    comment: JSON.stringify({ quenzo: 1, id, path: `/api/file/${id}.x`, name: `${id}: b?`, ...more }),
  })
  const files = ['files/voice.webm', 'files/page.png', 'files/split.png']
  const metadata = { coverUrl: 'https://old.example/api/file/page.x?a=b', coverAttachmentId: 'voice' }
  const { notes, visitor } = await notesFrom('QUENZO', {
    'a.md': [strToU8('a'), { comment: recordOf({ id: 'a', files, metadata }) }],
    'files/voice.webm': [
      picture,
      recordOfFile('voice', { mime: 'audio/webm', metadata: { ...voice, song: 1 }, folder: 'Talks/2026' }),
    ],
    'files/page.png': [
      picture,
      recordOfFile('page', { mime: 'image/SVG+xml', metadata: { audioDuration: 1 } }),
    ],
    'files/split.png': [picture, recordOfFile('split', { mime: 'image/png\r\nx: y', folder: '../up//' })],
  })
  const attached = notes[0]?.attachments ?? []
  expect(attached).toMatchObject([
    { name: 'voice: b?', mime: 'audio/webm' },
    { name: 'page: b?', mime: 'image/svg+xml' },
    { name: 'split: b?', mime: 'application/octet-stream' },
  ])
  expect(attached.map((file) => file.metadata)).toEqual([voice, {}, {}])
  const [recording, page] = attached
  expect(notes[0]?.metadata).toEqual({ coverUrl: page?.path, coverAttachmentId: recording?.id })
  const { headers } = await visitor.fetch(page?.path ?? '')
  expect(headers.get('content-security-policy')).toBe('sandbox')
})

test('a text that is too long for a note becomes a file, by its letters and not by its bytes', async () => {
  const { job, visitor, notes } = await notesFrom('GENERIC', {
    'novel.md': text('喵'.repeat(700_000)),
    'log.md': text('x'.repeat(2_000_001)),
  })
  expect(job).toMatchObject({ status: 'COMPLETED', importedNoteCount: 1, importedAssetCount: 1 })
  expect(notes.map(({ content }) => content.slice(0, 10))).toEqual(['# novel\n\n喵'])
  const { items } = await call<{ items: object[] }>(visitor, 'attachment.list', {})
  expect(items).toMatchObject([{ name: 'log.md' }])
})

test('properties have names in any language', () => {
  expect(
    readProperties(
      '---\n作者: 张三\ntitle: 计划\nDue date: 2024-01-01\ntags:\n- a\n- b\n# remark\n---\nText',
    ),
  ).toEqual({
    title: '计划',
    tags: ['a', 'b'],
    rest: '作者: 张三\nDue date: 2024-01-01\n# remark',
    text: 'Text',
  })
  expect(readProperties('---\nA rule above\n---\n')).toMatchObject({ tags: [], rest: '' })
})

test('a day that is there twice is read once, with its time', () => {
  const read = readProperties('---\ndate: 2024-03-05\ncreated: 2024-03-05T07:08:09Z\n---\n')
  expect(read).toMatchObject({ createdAt: new Date('2024-03-05T07:08:09Z'), rest: '' })
})

test.each(['created: 2024-03-05\ndate: 2027-12-24', 'date: 2027-12-24\ncreated: 2024-03-05'])(
  'an appointment is dated by the day when it was written: %j',
  (properties) => {
    const read = readProperties(`---\n${properties}\n---\n`)
    expect(read).toMatchObject({ createdAt: new Date('2024-03-05T10:00:00Z'), rest: 'date: 2027-12-24' })
  },
)

test.each(['Sprint 4', 'Room 1204', '12.06.25', '2999-12-24'])(
  'no note was written on "%s", which stays in the text',
  (date) => {
    expect(readProperties(`---\ndate: ${date}\n---\n`)).toMatchObject({
      createdAt: undefined,
      rest: `date: ${date}`,
    })
  },
)

test.each(['2024-03-05', '5.3.2024', '05.03.2024 10:00 UTC'])('"%s" is a day in March', (date) => {
  expect(readProperties(`---\ndate: ${date}\n---\n`).createdAt).toEqual(new Date('2024-03-05T10:00:00Z'))
})

test.each([
  ['05/01/2024', '"en",de-DE,de;q=0.9,en-US;q=0.8', '2024-01-05'],
  ['05/01/2024', ',en,en-GB;q=0.9', '2024-01-05'],
  ['05/01/2024', '"de",en-US,en;q=0.9', '2024-05-01'],
  ['05/01/2024', '', '2024-05-01'],
  ['13/01/2024', '', '2024-01-13'],
  ['12-06-2025', ',nl', '2025-06-12'],
  ['01/13/2024', ',de', '2024-01-13'],
])('reads %s by the languages %j', (date, languages, day) => {
  const { createdAt } = readProperties(`---\ndate: ${date}\n---\n`, undefined, writesDayFirst(languages))
  expect(createdAt).toEqual(new Date(`${day}T10:00:00Z`))
})

test.each([
  ['2024-03-05T23:40', '2024-03-05T22:40Z'],
  ['2024-07-05 23:40:10', '2024-07-05T21:40:10Z'],
  ['March 5, 2024 11:40 PM', '2024-03-05T22:40Z'],
  ['2024-03-05T23:40:00+09:00', '2024-03-05T14:40Z'],
  ['2024-03-05T23:40:00.000Z', '2024-03-05T23:40Z'],
  ['Tue Mar 05 2024 23:40:00 GMT+0900 (Japan Standard Time)', '2024-03-05T14:40Z'],
])('reads %s as somebody in Paris has written it', (date, time) => {
  const { fromLocal } = localTime({ tzOffsetMinutes: 0, timeZone: 'Europe/Paris' })
  expect(readProperties(`---\ncreated: ${date}\n---\n`, fromLocal).createdAt).toEqual(new Date(time))
})
