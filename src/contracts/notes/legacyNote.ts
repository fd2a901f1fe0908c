import type { Note, NoteAttachment, NoteKind, Time } from './note.ts'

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

/** The service's name for a type. It has none for a to-do. */
export function noteKindOf(type: NoteType): NoteKind | undefined {
  if (type === NoteType.NOTE) return 'NOTE'
  return type === NoteType.QUENZO ? 'QUENZ' : undefined
}

interface LegacyAttachment extends Omit<NoteAttachment, 'mime' | 'metadata'> {
  /** The MIME type. */
  type: string
  metadata: Record<string, unknown> | null
}

/** Members of the service's note that this form renames or types differently. */
type ConvertedMember =
  | 'type'
  | 'archived'
  | 'trashed'
  | 'title'
  | 'metadata'
  | 'attachments'
  | 'commentCount'
  | 'historyCount'
  | 'publishedAt'
  | 'shareEncryptedUrl'
  | 'shareExpiryDate'
  | 'sharePassword'
  | 'shareHasPassword'
  | 'shareTheme'
  | 'shareShowAuthor'

/** A note in the store layer and on the note cards. */
export interface LegacyNote extends Omit<Note, ConvertedMember> {
  type: NoteType
  sortOrder: number
  isArchived: boolean
  isRecycle: boolean
  /** Only this device has it so far, under an id of its own. */
  isOffline?: boolean
  /** Such a note that is being sent. */
  isOnItsWay?: boolean
  shareEncryptedUrl?: string
  shareExpiryDate?: Time
  sharePassword?: string
  shareHasPassword: boolean
  shareTheme?: string
  shareShowAuthor: boolean
  publishedAt?: Time
  title?: string
  /** Always empty: see `tagPaths`. */
  tags: never[]
  attachments: LegacyAttachment[]
  comments: never[]
  _count: { comments: number; histories: number; references: number }
  metadata: Record<string, unknown>
  /** Who wrote a note that others read, without what they hide. Null in the writer's own lists. */
  account: { id: string; name: string; image: string | null } | null
  accountId: string | null
  /** The origin of the other site that a note comes from. */
  originURL?: string
  /** The hash of the note's own id, which others don't get, so that its generated cover is the same for everybody. */
  coverSeed?: number
}

/** Responses for public pages omit members. */
type NoteResponse = Pick<Note, 'id' | 'createdAt' | 'updatedAt'> & {
  [Member in keyof Note]?: Note[Member] | null
}

/** Returns null and undefined unchanged. */
export function toLegacyNote(note: NoteResponse): LegacyNote
export function toLegacyNote<Missing extends null | undefined>(
  note: NoteResponse | Missing,
): LegacyNote | Missing
export function toLegacyNote(note: NoteResponse | null | undefined): LegacyNote | null | undefined {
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
    postCommentCount: note.postCommentCount ?? undefined,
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
