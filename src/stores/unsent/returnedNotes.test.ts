import { beforeEach, expect, test } from 'vitest'
import type { Note } from '../../contracts/notes/note.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { type Attempt, hasArrived, joinArrived, returnedNotes, type Sent } from './returnedNotes.ts'

interface StoredNote {
  id: string
  content: string
  attachments: { id: string }[]
  trashed?: boolean
}

interface Change {
  id: string
  content?: string
  attachmentIds?: string[]
}

const fileOf = (attachmentId: string) => ({ attachmentId, name: '', path: attachmentId, type: '', size: 1 })

const written = (id: string, content: string, ...files: string[]): Attempt => ({
  id,
  content,
  attachments: files.map(fileOf),
})

/** Like the service, gives no note the files of another one. */
function fakeService(...sent: Attempt[]) {
  const notes = new Map<string, StoredNote>()
  const save = ({ id, content = notes.get(id)?.content ?? '', attachmentIds }: Change) => {
    const others = [...notes.values()].filter((note) => note.id !== id)
    const isFree = (file: string) =>
      !others.some(({ attachments }) => attachments.some((one) => one.id === file))
    const attachments =
      attachmentIds?.filter(isFree).map((id) => ({ id })) ?? notes.get(id)?.attachments ?? []
    notes.set(id, { ...notes.get(id), id, content, attachments })
    return notes.get(id)
  }
  const contentOf = ({ id, content, attachments }: Attempt) =>
    save({ id, content, attachmentIds: attachments.map(({ attachmentId = '' }) => attachmentId) })
  const create = (note: Attempt) => notes.get(note.id) ?? contentOf(note)
  sent.map(contentOf)
  fakeProcedures({
    // The others are in the recycle bin.
    'note.get': ({ id }: { id: string }) => notes.get(id) ?? { trashed: true },
    'note.update': save,
    'note.trash': ({ id }: { id: string }) => Object.assign(notes.get(id) ?? {}, { trashed: true }),
    'note.list': () => ({ items: [] }),
  })
  return {
    send: (note: Sent) =>
      joinArrived(
        note,
        // A note that is created again stays as it is.
        async (arrived) => (arrived ? contentOf({ ...note, id: arrived.id }) : create(note)) as Note,
      ),
    /** What people see in their list. */
    list: () =>
      [...notes.values()]
        .filter(({ trashed }) => !trashed)
        .map(({ content, attachments }) => [content, ...attachments.map(({ id }) => id)].join(' + ')),
  }
}

const milk = written('a', 'Milk')
const more = written('b', 'Milk, bread, butter and eggs')
const tea = written('c', 'Tea')
const cat = written('d', 'The cat', 'cat.png')
const dog = written('e', 'The dog', 'dog.png')
const photo = written('f', '', 'photo.png')

test.each([
  { sent: 'a correction', arrived: [milk], now: written('z', 'Milk and bread'), list: ['Milk and bread'] },
  {
    sent: 'new words above and below',
    arrived: [milk],
    now: written('z', 'Buy:\n\nMilk\n\nToday'),
    list: ['Buy:\n\nMilk\n\nToday'],
  },
  {
    sent: 'a task that the words have become, and that goes on',
    arrived: [milk],
    now: written('z', '- [ ] Milk and bread'),
    list: ['- [ ] Milk and bread'],
  },
  {
    sent: 'a correction of the first words, after longer ones had replaced them',
    arrived: [{ ...more, id: milk.id }],
    attempts: [milk, more],
    now: written('z', 'Milk and tea'),
    list: ['Milk and tea'],
  },
  {
    sent: 'a correction of those longer ones',
    arrived: [{ ...more, id: milk.id }],
    attempts: [milk, more],
    now: written('z', 'Bread, butter and eggs'),
    list: ['Bread, butter and eggs'],
  },
  {
    sent: 'a correction of what others have changed',
    arrived: [{ ...milk, content: 'Milk for Ann' }],
    attempts: [milk],
    now: written('z', 'Milk and bread'),
    list: ['Milk for Ann', 'Milk and bread'],
  },
  {
    sent: 'another task with the same tag',
    arrived: [written('a', '- [ ] Milk #shopping')],
    now: written('z', '- [ ] Eggs #shopping'),
    list: ['- [ ] Milk #shopping', '- [ ] Eggs #shopping'],
  },
  {
    sent: 'a list that was ticked meanwhile',
    arrived: [written('a', '- [ ] Milk')],
    attempts: [written('a', '- [x] Milk'), written('a', '- [ ] Milk')],
    now: written('a', '- [x] Milk'),
    list: ['- [x] Milk'],
  },
  { sent: 'another text', arrived: [milk], now: written('z', 'Coffee'), list: ['Milk', 'Coffee'] },
  {
    sent: 'another text that begins alike',
    arrived: [written('a', 'Buy milk')],
    now: written('z', 'Buy bread'),
    list: ['Buy milk', 'Buy bread'],
  },
  {
    sent: 'what came back in two pieces',
    arrived: [milk, tea, more],
    now: written('z', 'Milk\n\nTea'),
    list: ['Milk\n\nTea', 'Milk, bread, butter and eggs'],
  },
  {
    sent: 'two notes with a picture each',
    arrived: [cat, dog],
    now: written('z', 'The cat\n\nThe dog', 'cat.png', 'dog.png'),
    list: ['The cat\n\nThe dog + cat.png + dog.png'],
  },
  {
    sent: 'one of two similar notes',
    arrived: [cat, dog],
    now: written('z', 'The dog', 'dog.png'),
    list: ['The cat + cat.png', 'The dog + dog.png'],
  },
  {
    sent: 'two pictures, one with other words',
    arrived: [cat, dog],
    now: written('z', 'The cat\n\nRex', 'cat.png', 'dog.png'),
    list: ['The cat\n\nRex + cat.png + dog.png', 'The dog'],
  },
  {
    sent: 'other words on the same picture',
    arrived: [cat],
    now: written('z', 'Minka on the roof', 'cat.png'),
    list: ['Minka on the roof + cat.png'],
  },
  {
    sent: 'a picture that gets words',
    arrived: [photo, cat],
    now: written('z', 'The cat\n\nasleep', 'photo.png', 'cat.png'),
    list: ['The cat\n\nasleep + photo.png + cat.png'],
  },
  {
    sent: 'a picture that was taken off its note before the joining failed',
    arrived: [cat, written('f', '')],
    now: written('z', 'The cat', 'photo.png', 'cat.png'),
    list: ['The cat + photo.png + cat.png'],
  },
  {
    sent: 'words in place of a picture',
    arrived: [photo],
    now: written('z', 'Milk'),
    list: [' + photo.png', 'Milk'],
  },
])('after lost answers, $sent: $list', async ({ arrived, attempts = arrived, now, list }) => {
  const service = fakeService(...arrived)
  for (const attempt of attempts) returnedNotes.add(attempt)
  await service.send({ ...now, attempts: returnedNotes.take() })
  expect(service.list()).toEqual(list)
})

test.each([
  { lost: 'all that was sent', stored: more, now: more, isThere: true },
  { lost: 'everything, as it was deleted', stored: tea, now: more, isThere: false },
  { lost: 'a change', stored: milk, now: more, isThere: false },
  { lost: 'a picture', stored: tea, now: written('z', 'Tea', 'tea.png'), isThere: false },
])('a note that lacks $lost has arrived: $isThere', async ({ stored, now, isThere }) => {
  fakeService(stored)
  expect(await hasArrived({ ...now, attempts: [stored] })).toBe(isThere)
})

beforeEach(() => returnedNotes.clear())

test.each([
  { left: 'corrected words', content: 'The cats', files: [], isSame: true },
  {
    left: 'all but the word that is being typed anew',
    sent: written('a', 'Buy milk and bread'),
    content: 'Buy milk and',
    files: [],
    isSame: true,
  },
  { left: 'its picture', content: '', files: cat.attachments, isSame: true },
  {
    left: 'a picture among its files that was deleted from the text',
    sent: { ...cat, content: '![The cat](cat.png)' },
    content: '',
    files: cat.attachments,
    isSame: false,
  },
  { left: 'nothing', content: '', files: [], isSame: false },
  { left: 'another text', content: 'Ben has called', files: [], isSame: false },
])(
  'a composer that has $left goes on with the note that came back: $isSame',
  ({ sent = cat, content, files, isSame }) => {
    returnedNotes.add(sent)
    returnedNotes.compareWith({ content, attachments: files })
    expect(returnedNotes.take()).toHaveLength(isSame ? 1 : 0)
  },
)
