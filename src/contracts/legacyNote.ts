import type { Note, NoteKind, Time } from './note.ts'

/** The note types of the store layer, by name and by number. */
export const NoteType = {
  QUENZO: 0,
  NOTE: 1,
  TODO: 2,
  0: 'QUENZO',
  1: 'NOTE',
  2: 'TODO',
} as const

export type NoteType = 0 | 1 | 2

/** The service's word for a type. It has none for a to-do. */
export function noteKindOf(type: NoteType): NoteKind | undefined {
  if (type === NoteType.NOTE) return 'NOTE'
  return type === NoteType.QUENZO ? 'QUENZ' : undefined
}

interface LegacyAttachment {
  id: string
  name: string
  path: string
  /** Its MIME type. */
  type: string
  size: number
  metadata: Record<string, unknown> | null
}

/** A note as the store layer and the note cards know it. */
export interface LegacyNote {
  id: string
  content: string
  type: NoteType
  sortOrder: number
  isArchived: boolean
  isRecycle: boolean
  isTop: boolean
  isShare: boolean
  shareEncryptedUrl?: string
  shareExpiryDate?: Time
  sharePassword?: string
  shareHasPassword: boolean
  shareTheme?: string
  shareShowAuthor: boolean
  showOnProfile: boolean
  publishedAt?: Time
  title?: string
  /** Always empty: a note's tags travel in `tagPaths`. */
  tags: never[]
  attachments: LegacyAttachment[]
  comments: never[]
  references: { toNoteId: string }[]
  referencedBy: { fromNoteId: string }[]
  _count: { comments: number; histories: number; references: number }
  metadata: Record<string, unknown>
  createdAt: Time
  updatedAt: Time
  account: null
  accountId: null
  version: number
  tagPaths: string[]
}

/** Answers for public pages leave members out. */
type NoteAnswer = Pick<Note, 'id' | 'createdAt' | 'updatedAt'> & {
  [Member in keyof Note]?: Note[Member] | null
}

/** A missing note stays as it is. */
export function toLegacyNote(note: NoteAnswer): LegacyNote
export function toLegacyNote<Missing extends null | undefined>(
  note: NoteAnswer | Missing,
): LegacyNote | Missing
export function toLegacyNote(note: NoteAnswer | null | undefined): LegacyNote | null | undefined {
  if (!note) return note
  const references = (note.references ?? []).map(({ toNoteId }) => ({ toNoteId }))
  return {
    id: note.id,
    content: note.content ?? '',
    type: note.type === 'NOTE' ? NoteType.NOTE : NoteType.QUENZO,
    sortOrder: 0,
    isArchived: Boolean(note.archived),
    isRecycle: Boolean(note.trashed),
    isTop: Boolean(note.isTop),
    isShare: Boolean(note.isShare),
    shareEncryptedUrl: note.shareEncryptedUrl ?? undefined,
    shareExpiryDate: note.shareExpiryDate ?? undefined,
    sharePassword: note.sharePassword ?? undefined,
    shareHasPassword: Boolean(note.shareHasPassword),
    shareTheme: note.shareTheme ?? undefined,
    shareShowAuthor: note.shareShowAuthor ?? true,
    showOnProfile: Boolean(note.showOnProfile),
    publishedAt: note.publishedAt ?? undefined,
    title: note.title ?? undefined,
    tags: [],
    attachments: (note.attachments ?? []).map(({ id, name, path, mime, size, metadata }) => ({
      id,
      name,
      path,
      type: mime,
      size,
      metadata: metadata ?? null,
    })),
    comments: [],
    references,
    referencedBy: (note.referencedBy ?? []).map(({ fromNoteId }) => ({ fromNoteId })),
    _count: {
      comments: note.commentCount || 0,
      histories: note.historyCount || 0,
      references: references.length,
    },
    metadata: note.metadata ?? {},
    createdAt: note.createdAt,
    updatedAt: note.updatedAt,
    account: null,
    accountId: null,
    version: note.version ?? 0,
    tagPaths: note.tagPaths ?? [],
  }
}
