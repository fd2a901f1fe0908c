import { z } from 'zod'
import { tagPath } from '../../../src/contracts/sharedInputs.ts'
import { tagInputs } from '../../../src/contracts/tags/tagInputs.ts'
import { parseJson } from '../../http/parseJson.ts'

/** Where an export keeps the looks of tags. */
export const tagRecordsPath = 'details/tags.json'

const records = z.array(
  z.object({ path: tagPath, icon: tagInputs.setIcon.shape.icon, sortOrder: z.number().int() }),
)

export type TagRecord = z.output<typeof records>[number]

/** None if the file is damaged. */
export const readTagRecords = (list: string): TagRecord[] => parseJson(list, records) ?? []
