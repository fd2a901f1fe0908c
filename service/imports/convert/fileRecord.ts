import { z } from 'zod'
import { attachmentInputs } from '../../../src/contracts/files/resourceInputs.ts'
import { longestText } from '../../../src/contracts/notes/noteInputs.ts'
import { tagPath } from '../../../src/contracts/sharedInputs.ts'
import { readMime } from '../../files/readMime.ts'
import { parseJson } from '../../http/parseJson.ts'

/** What an upload stores, and what transcribing has cost money for. Everything else is read from the file again. */
const metadata = z.object({
  isUserVoiceRecording: z.boolean().optional(),
  audioDuration: z.string().max(10_000).optional(),
  audioDurationSeconds: z.number().optional(),
  transcription: z
    .object({ status: z.literal('completed'), text: z.string().max(longestText) })
    .optional()
    .catch(undefined),
})

const record = z.object({
  quenzo: z.literal(1),
  /** By which the metadata of notes names it. */
  id: z.string(),
  path: z.string(),
  name: attachmentInputs.rename.shape.name.optional().catch(undefined),
  mime: z.string().max(255).transform(readMime),
  folder: tagPath.nullish().catch(null),
  createdAt: z.coerce.date().optional().catch(undefined),
  metadata: metadata.catch({}),
})

export type FileRecord = z.output<typeof record>

/** What the export says of a file. Undefined in older archives. */
export const readFileRecord = (comment: string) => parseJson(comment, record)
