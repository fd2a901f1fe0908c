import { z } from 'zod'
import {
  byId,
  byLink,
  isoTime,
  linkSettings,
  newId,
  noteType,
  shareTheme,
  shortValue,
  tagPath,
} from '../sharedInputs.ts'

/** Characters. Imported notes can be longer. */
export const longestText = 2_000_000

export const tooLongText = `A note can have at most ${longestText.toLocaleString('en')} characters.`

/** Characters. Lists and public pages show the titles of many notes together. */
export const longestTitle = 1000

const title = z
  .string()
  .max(longestTitle, `A title can have at most ${longestTitle.toLocaleString('en')} characters.`)

/** What clients keep with a note, such as its cover. Lists hold it too. */
export const noteMetadata = shortValue('The metadata of a note', 100_000)

/** A note that leaves the trash is no longer shared, unless this takes back its deletion. */
const isUndo = z.boolean().optional()

/** The version that this takes back. A note that is newer by now doesn't get the `updatedAt` of before. */
const undoneVersion = z.number().int().min(0).optional()

export const noteInputs = {
  create: z
    .object({
      id: newId,
      content: z.string().max(longestText, tooLongText),
      type: noteType.default('QUENZ'),
      title: title.optional(),
      tagPaths: z.array(tagPath).optional(),
      attachmentIds: z.array(z.string()).optional(),
      references: z.array(z.string()).optional(),
    })
    .refine((note) => note.content.length > 0 || (note.attachmentIds?.length ?? 0) > 0, {
      message: 'content or attachments are required',
      path: ['content'],
    }),

  update: z.object({
    id: z.string(),
    baseVersion: z.number().int().min(0),
    /** Refuses the change if the note is newer than `baseVersion`. */
    onlyIfCurrent: z.boolean().optional(),
    createdAt: z.coerce.date().optional(),
    updatedAt: z.coerce.date().optional(),
    content: z.string().optional(),
    title: title.nullable().optional(),
    metadata: noteMetadata.optional(),
    isTop: z.boolean().optional(),
    archived: z.boolean().optional(),
    trashed: z.boolean().optional(),
    isUndo,
    undoneVersion,
    tagPaths: z.array(tagPath).optional(),
    references: z.array(z.string()).optional(),
    attachmentIds: z.array(z.string()).optional(),
  }),

  list: z.object({
    type: noteType.optional(),
    isShare: z.boolean().optional(),
    createdFrom: z.coerce.date().optional(),
    createdTo: z.coerce.date().optional(),
    tagPath: tagPath.optional(),
    /** All of them, besides `tagPath`. */
    tagPaths: z.array(tagPath).max(20).optional(),
    /** Any tag, or none. */
    hasTag: z.boolean().optional(),
    hasFile: z.boolean().optional(),
    hasLink: z.boolean().optional(),
    hasTodo: z.boolean().optional(),
    archived: z.boolean().optional(),
    trashed: z.boolean().optional(),
    sortBy: z.enum(['updatedAt', 'createdAt']).optional(),
    cursor: z.string().optional(),
    limit: z.number().int().min(1).max(100).default(20),
  }),

  listByIds: z.object({ ids: z.array(z.string()) }),
  get: byId,
  trash: byId,
  restore: z.object({ id: z.string(), isUndo }),
  purge: z.object({ id: z.string(), deleteAttachments: z.boolean().default(false) }),
  emptyTrash: z.object({ deleteAttachments: z.boolean().default(false) }),
  archive: z.object({ id: z.string(), archived: z.boolean().default(true) }),
  convert: z.object({
    id: z.string(),
    toType: noteType,
    title: title.optional(),
    updatedAt: z.coerce.date().optional(),
    undoneVersion,
  }),

  exportPage: z.object({
    tagPath: tagPath.optional(),
    from: isoTime.optional(),
    to: isoTime.optional(),
    cursor: z.string().min(1).max(2048).optional(),
    snapshotAt: isoTime.optional(),
    limit: z.number().int().min(1).max(500).default(250),
  }),

  history: z.object({
    id: z.string(),
    limit: z.number().int().positive().max(200).optional(),
    /** A version. Only older ones are returned. */
    before: z.number().int().positive().optional(),
  }),
  restoreVersion: z.object({
    id: z.string(),
    version: z.number().int().positive(),
    /** Words that were not sent yet. They become a version of their own, just before the restored one. */
    unsent: z.string().optional(),
  }),

  shareNote: z.object({
    ...linkSettings,
    theme: shareTheme.optional(),
    showAuthor: z.boolean().optional(),
    showOnProfile: z.boolean().optional(),
  }),

  setProfilePublication: z
    .object({
      id: z.string().optional(),
      token: z.string().min(1).optional(),
      published: z.boolean(),
      confirmPublic: z.boolean().optional(),
    })
    .refine((input) => Boolean(input.id) !== Boolean(input.token), 'Provide exactly one of id or token'),

  publicDetail: byLink,
}

export type NewNote = z.input<typeof noteInputs.create>

/** What an update changes of a note. Members that are left out stay as they are; a list replaces the whole one. */
export type NoteChange = Omit<
  z.output<typeof noteInputs.update>,
  'id' | 'baseVersion' | 'onlyIfCurrent' | 'isUndo' | 'undoneVersion'
>
