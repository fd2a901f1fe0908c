import { z } from 'zod'
import { longestTitle, noteMetadata } from '../../../src/contracts/notes/noteInputs.ts'
import { noteType } from '../../../src/contracts/sharedInputs.ts'
import { startOfText } from '../../../src/contracts/startOfText.ts'
import { parseJson } from '../../http/parseJson.ts'

/** Older versions had no limit. */
const cutTitle = (title: string) => startOfText(title, longestTitle)

const checksum = { crc32: z.number(), size: z.number() }

const record = z.object({
  quenzo: z.literal(1),
  id: z.string(),
  formerId: z.string().optional(),
  type: noteType,
  title: z.string().transform(cutTitle).nullable(),
  createdAt: z.coerce.date(),
  updatedAt: z.coerce.date(),
  isTop: z.boolean(),
  archived: z.boolean(),
  files: z.array(z.string()),
  /** Where the export has written the places of files into the text. */
  links: z.array(z.object({ at: z.number(), place: z.string() })).optional(),
  /** Older archives name these places only, and the oldest none. */
  shown: z.array(z.string()).optional(),
  /**
   * Checksum and size of the text without the archive's names of notes and files, its checksum `from` with them, and what `older`
   * versions have kept of it.
   */
  unlinked: z.object({ ...checksum, from: z.number(), older: z.object(checksum).optional() }).optional(),
  references: z.array(z.string()),
  metadata: noteMetadata.catch({}),
})

export type NoteRecord = z.output<typeof record>

/** Parses the metadata of an exported note. Undefined if the archive was repacked without it. */
export const readNoteRecord = (comment: string) => parseJson(comment, record)

const place = z.object({ quenzo: z.literal(1), details: z.string() })

/** The path of the metadata file, if the metadata was too long for a zip comment. */
export const detailsPath = (comment: string) => parseJson(comment, place)?.details

/** Whether a file holds what Markdown can't say of notes, files and tags. */
export const isRecord = (path: string) => path.startsWith('details/')

/** Whether a file holds copies of comments, which are lost when people unpack and pack an archive. */
export const isListOfComments = (path: string) => /^details\/all\/\d+\.json$/.test(path)

const comments = z.record(z.string(), z.string())

/** The comments in such a file, by the paths of their entries. None if it is damaged. */
export const readComments = (list: string): [path: string, comment: string][] =>
  Object.entries(parseJson(list, comments) ?? {})
