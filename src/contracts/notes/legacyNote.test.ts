import { expect, test } from 'vitest'
import { toLegacyNote } from './legacyNote.ts'

const times = { createdAt: '2026-01-01T00:00:00Z', updatedAt: '2026-01-02T00:00:00Z' }

test('fills in what a response omits', () => {
  expect(toLegacyNote({ id: 'n1', ...times, title: null, shareShowAuthor: null })).toMatchObject({
    type: 0,
    title: undefined,
    content: '',
    shareShowAuthor: true,
    attachments: [],
    metadata: {},
    version: 0,
    _count: { comments: 0, histories: 0, references: 0 },
  })
  expect([toLegacyNote(null), toLegacyNote(undefined)]).toEqual([null, undefined])
})

test('converts members that the store layer names differently', () => {
  const legacy = toLegacyNote({
    id: 'n1',
    ...times,
    type: 'NOTE',
    archived: true,
    trashed: true,
    shareShowAuthor: false,
    references: [{ toNoteId: 'n2' }],
    referencedBy: [{ fromNoteId: 'n3' }, { fromNoteId: 'n4' }],
    attachments: [{ id: 'f1', name: 'a.png', path: '/api/file/a', mime: 'image/png', size: 1 }],
    metadata: { coverUrl: '/api/file/a' },
  })
  expect(legacy).toMatchObject({
    type: 1,
    isArchived: true,
    isRecycle: true,
    shareShowAuthor: false,
    attachments: [{ type: 'image/png', metadata: null }],
    metadata: { coverUrl: '/api/file/a' },
    _count: { references: 1 },
  })
})
