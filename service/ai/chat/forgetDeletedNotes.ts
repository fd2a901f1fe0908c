import { sql } from 'kysely'
import type { Database } from '../../database/openDatabase.ts'

const forgotten = '[The attached notes are missing here: the user has deleted some of them.]'

/** Questions keep the text of their notes for the model. It goes once one of these was deleted for good. */
export async function forgetDeletedNotes(database: Database, conversationId: string) {
  await sql`
    UPDATE conversationMessage SET referencePrompt = ${forgotten}
    WHERE conversationId = ${conversationId} AND referencePrompt <> '' AND instr(referencePrompt, ${forgotten}) <> 1
    AND EXISTS (
      SELECT 1 FROM json_each(partsJson) AS part, json_each(part.value, '$.data') AS reference
      WHERE part.value ->> 'type' = 'data-references'
      AND NOT EXISTS (SELECT 1 FROM note WHERE id = reference.value ->> 'id')
    )`.execute(database)
}
