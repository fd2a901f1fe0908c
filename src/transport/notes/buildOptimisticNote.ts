import type { Note } from '../../contracts/note.ts'
import type { CreateNote } from './noteWrites.ts'

/** A new note as lists show it until the service has answered. */
export function buildOptimisticNote(input: CreateNote): Note {
  const time = new Date().toISOString()
  return {
    id: `optimistic-${time}-${Math.random().toString(36).slice(2)}`,
    type: input.type ?? 'QUENZ',
    title: input.title ?? null,
    content: input.optimisticContent ?? input.content,
    version: 1,
    isTop: false,
    archived: false,
    trashed: false,
    tagPaths: input.tagPaths ?? [],
    references: (input.references ?? []).map((toNoteId) => ({ toNoteId })),
    referencedBy: [],
    historyCount: 0,
    commentCount: 0,
    isShare: false,
    shareEncryptedUrl: null,
    shareExpiryDate: null,
    sharePassword: null,
    showOnProfile: false,
    publishedAt: null,
    attachments: [],
    createdAt: time,
    updatedAt: time,
  }
}
