import { expect, test, vi } from 'vitest'
import { startCallers } from '../testCallers.ts'

const { as, upload } = startCallers()

test('a search finds notes by all words, in any script and case, last changed first', async () => {
  const api = as('searcher')
  const texts = ['Die ÄPFEL im Garten', '明天的会议记录', 'ΟΔΟΣ 100% *a_b* "x"', 'Äpfel und Birnen']
  for (const content of texts) await api.note.create({ content })
  const titled = await api.note.create({ content: 'text', type: 'NOTE', title: 'Garten' })
  await api.note.archive({ id: titled.id })
  const trashed = await api.note.create({ content: 'Garten' })
  await api.note.trash({ id: trashed.id })

  const found = async (query: string) => (await api.search.notes({ query })).items.map((note) => note.content)
  expect(await found('garten')).toEqual(['text', texts[0]])
  for (const query of ['ARTE äpf', '"ARTE äpf"', '„arte“ äpf', "'arte äpf'"])
    expect(await found(query)).toEqual([texts[0]])
  expect(await found('会议')).toEqual([texts[1]])
  expect(await found('οδοσ')).toEqual([texts[2]])
  for (const query of ['%', '*a_', '"100%"', '0%']) expect(await found(query)).toEqual([texts[2]])
  for (const query of ['', '  ', 'x'.repeat(10_000), `${'a '.repeat(5000)}zz`])
    expect(await found(query)).toEqual([])

  const first = await api.search.notes({ query: 'Äpfel', limit: 1 })
  expect(first.items).toMatchObject([{ content: texts[3] }])
  const second = await api.search.notes({ query: 'Äpfel', limit: 1, cursor: first.nextCursor })
  expect(second).toMatchObject({ items: [{ content: texts[0] }] })
  expect(second.nextCursor).toBeUndefined()
  expect((await api.search.notes({ query: 'garten', type: 'NOTE' })).items).toHaveLength(1)

  // The editor escapes marks that would format the text.
  const escaped = 'R\\&D in snake\\_case'
  await api.note.update({ id: titled.id, baseVersion: 1, content: escaped, title: null })
  expect(await found('garten')).toEqual([texts[0]])
  expect(await found('r&d snake_c')).toEqual([escaped])
  const { content: phrase } = await api.note.create({ content: '这个**重要**的[会议](https://x.y)`开始`了' })
  expect(await found('重要的会议开始了')).toEqual([phrase])
})

test.each([
  ['Roof 12,400.00', '12400', '12.400'],
  ['Windows 28.950,00 €', '28950', '28 950', "28'950"],
  ['Plumber 030 555 1131', '0305551131', '030/555-1131'],
  ['Plumber 0305551131', '030 555 1131', '030-5551131'],
  ['Taxes 2025', '2025'],
  ['Dentist 01 23 45 67 89', '0123456789'],
])('"%s" is found however people write its figures', async (content, ...queries) => {
  const api = as(content)
  const others = [
    'Room 2, 8 chairs',
    'Room 12\n\n400 tiles',
    'Lunch 20.25, from 20-25',
    'Tea 124.00 and 289.50',
  ]
  for (const text of [content, ...others]) await api.note.create({ content: text })
  for (const query of queries) {
    const { items } = await api.search.notes({ query })
    expect(
      items.map((note) => note.content),
      query,
    ).toEqual([content])
  }
})

test('the title of a search comes first, then titles with its words, then whole words, and each page goes on from the last', async () => {
  const api = as('librarian')
  const texts = [
    '# Art\n\nBy Lee',
    'On art, by Lee',
    'Start\n\nmodern art',
    'A party',
    'First\n\nfor starters',
  ]
  for (const content of texts) await api.note.create({ content })
  const read = async (cursor?: string): Promise<string[]> => {
    const { items, nextCursor } = await api.search.notes({ query: 'art', limit: 2, cursor })
    return [...items.map(({ content }) => content), ...(nextCursor ? await read(nextCursor) : [])]
  }
  expect(await read()).toEqual([0, 2, 1, 3, 4].map((note) => texts[note]))
  const { items } = await api.search.unified({ query: 'art', sources: ['NOTE'] })
  expect(items.map(({ content }) => content.text)).toEqual(texts.toReversed())
})

test('a search reads the words of a note, not its markup', async () => {
  const api = as('reader')
  const { id } = await api.note.create({ content: 'Mark has a file with details and an icon' })
  const address = `/api/file/${id}.png`
  const words = `<mark>High</mark>light ![sea](${address}) [that](/detail?id=${id})`
  await api.note.create({ content: `<callout icon="💡">\n\n${words}\n\n</callout>` })
  const looks = '<span style="color: #FE0000;">red</span> <date value="2026-05-01" />'
  const pier = `<img src="${address}" alt="pier" width="72%" />`
  const film = `<video src="${address}" caption="[{&quot;text&quot;:&quot;the &#x5C;&quot;low&#x5C;&quot; tide&quot;}]" />`
  await api.note.create({ content: `${looks}\n\n${pier}\n\n${film}` })
  const budget = '<app-block appId="a.b" entityId="c" fallbackTitle="Budget" fallbackSummary="for May" />'
  const post = 'me<!--quenzo-unlinked-->@example.org <!-- remember the key -->'
  await api.note.create({ content: `<!-- layout {"align":"center"} -->\n\n${post}\n\n${budget}` })
  await api.note.create({ content: 'Press `<kbd>`\n\n```html\n<sub>2</sub>\n```' })
  const found = async (query: string) => (await api.search.notes({ query })).items.length
  const written = [
    'mark',
    'file',
    'detail',
    'icon',
    'highlight',
    'sea that',
    'kbd',
    'sub',
    'red 2026',
    'pier "low" tide',
    'me@example.org remember',
    'budget for may',
  ]
  for (const query of written) expect(await found(query), query).toBe(1)
  for (const query of ['color', 'width', 'date', 'video', 'caption', 'center', 'unlinked'])
    expect(await found(query), query).toBe(0)
})

test('a list can be filtered by what is in its notes', async () => {
  const api = as('sorter')
  await upload('sorter', 'plan.pdf')
  await api.note.create({ content: 'plain' })
  await api.note.create({ content: 'https://example.com #tag' })
  await api.note.create({ content: '- [ ] milk', attachmentIds: ['plan.pdf'] })
  const listed = async (filter: Parameters<typeof api.note.list>[0]) =>
    (await api.note.list(filter)).items.map(({ content }) => content.slice(0, 5))
  expect(await listed({ hasTodo: true })).toEqual(['- [ ]'])
  expect(await listed({ hasFile: true })).toEqual(['- [ ]'])
  const [plan] = (await api.note.list({ hasFile: true })).items[0]?.attachments ?? []
  await api.note.create({ content: `again ![](${plan?.path})` })
  expect(await listed({ hasFile: true })).toEqual(['again', '- [ ]'])
  expect(await listed({ hasLink: true })).toEqual(['https'])
  expect(await listed({ hasTag: true })).toEqual(['https'])
  expect(await listed({ hasTag: false })).toEqual(['again', '- [ ]', 'plain'])
})

test('archiving a trashed note saves it from the trash', async () => {
  const api = as('archivist')
  const { id } = await api.note.create({ content: 'keep me' })
  await api.note.trash({ id })
  expect(await api.note.archive({ id })).toMatchObject({ archived: true, trashed: false })
})

test('notes come back for review by the days of their reader, once a day, and stay as they were', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-10T23:30:00Z') })
  const api = as('reviewer')
  const add = async (createdAt: string, change = {}) => {
    const { id } = await api.note.create({ content: createdAt })
    return api.note.update({ id, baseVersion: 1, createdAt: new Date(createdAt), ...change })
  }
  const yesterday = await add('2026-03-09T00:10:00Z')
  // In Tokyo it is the 11th already.
  await add('2026-03-10T00:00:00Z')
  await add('2026-03-03T12:00:00Z')
  await add('2025-03-10T12:00:00Z')
  await add('2019-03-10T12:00:00Z')
  await add('2019-03-12T12:00:00Z')
  await add('2026-03-09T12:00:00Z', { archived: true })

  const due = async (tzOffsetMinutes: number) =>
    (await api.review.daily({ tzOffsetMinutes })).map(({ content }) => content.slice(0, 10))
  expect(await due(0)).toEqual(['2026-03-09', '2026-03-03', '2025-03-10', '2019-03-10'])
  expect(await due(540)).toEqual(['2026-03-10'])

  await api.review.markReviewed({ id: yesterday.id })
  expect(await due(0)).toEqual(['2026-03-03', '2025-03-10', '2019-03-10'])
  expect(await api.note.get({ id: yesterday.id })).toEqual(yesterday)
  await expect(as('stranger').review.markReviewed({ id: yesterday.id })).rejects.toMatchObject({
    code: 'NOT_FOUND',
  })
  expect(await api.review.random({ limit: 3 })).toHaveLength(3)
  const [createdFrom, createdTo] = [new Date('2025-03-10'), new Date('2026-03-04')]
  expect(await api.review.random({ createdFrom, createdTo })).toHaveLength(2)
  vi.useRealTimers()
})

test.each([
  ['2026-10-25', '2023-10-24T22:30:00Z', 'in the first hour of a day of summer time'],
  ['2026-02-28', '2024-02-29T12:00:00Z', 'on a day that this year lacks'],
])('on %s, a note of %s comes back: it was written %s', async (today, createdAt, reason) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${today}T12:00:00Z`) })
  const api = as(reason)
  const { id } = await api.note.create({ content: reason })
  await api.note.update({ id, baseVersion: 1, createdAt: new Date(createdAt) })
  const due = () => api.review.daily({ tzOffsetMinutes: 60, timeZone: 'Europe/Berlin' })
  expect(await due()).toMatchObject([{ id }])
  vi.setSystemTime(new Date(Date.now() + 24 * 60 * 60 * 1000))
  expect(await due()).toEqual([])
  vi.useRealTimers()
})

test('a note from the first hour of the last summer day is not due on that day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-25T12:00:00Z') })
  const api = as('owl')
  const { id } = await api.note.create({ content: 'At half past twelve' })
  await api.note.update({ id, baseVersion: 1, createdAt: new Date('2026-10-24T22:30:00Z') })
  const due = () => api.review.daily({ tzOffsetMinutes: 60, timeZone: 'Europe/Berlin' })
  expect(await due()).toEqual([])
  vi.setSystemTime(new Date('2026-10-26T12:00:00Z'))
  expect(await due()).toMatchObject([{ id }])
  vi.useRealTimers()
})
