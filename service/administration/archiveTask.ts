import { TRPCError } from '@trpc/server'
import { type ExpressionBuilder, sql } from 'kysely'
import { eachInPieces } from '../database/inPieces.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Tables } from '../database/tables.ts'
import { readSealed, readWorkspaceSettings, writeSealed } from './workspaceSettings.ts'

const [hour, day] = [3_600_000, 86_400_000]
const usualDays = 90

/** When the task runs next, null while it is switched off. */
const dueKey = 'archiveTaskDue'

async function readDue(database: Database): Promise<number | undefined> {
  const { [dueKey]: due } = await readSealed(database, [dueKey])
  return typeof due === 'number' ? due : undefined
}

export const listTasks = async (database: Database) => [
  { name: 'auto-archive-quenzo', isRunning: (await readDue(database)) !== undefined },
]

/** It first runs after an hour, so that a mistake can be taken back. */
export const switchArchiving = (database: Database, isOn: boolean) =>
  writeSealed(database, dueKey, isOn ? Date.now() + hour : null)

/** Other numbers would archive everything. */
export function checkArchivedDays(days: unknown) {
  if (Number.isSafeInteger(days) && Number(days) >= 1) return
  throw new TRPCError({ code: 'BAD_REQUEST', message: 'Notes can be archived after one day or more.' })
}

/** After a change of the days. */
export async function postponeArchiving(database: Database) {
  if ((await readDue(database)) !== undefined) await switchArchiving(database, true)
}

/** Once a day, archives everybody's short notes that have not changed for long and are not pinned. */
export async function archiveOldNotes(database: Database, time = Date.now()) {
  const due = await readDue(database)
  if (due === undefined || time < due) return
  await writeSealed(database, dueKey, time + day)
  const { autoArchivedDays: days } = await readWorkspaceSettings(database, ['autoArchivedDays'])
  const before = time - (typeof days === 'number' ? days : usualDays) * day
  const isOld = ({ and, eb }: ExpressionBuilder<Tables, 'note'>) =>
    and([
      eb('type', '=', 'QUENZ'),
      eb('shelf', '=', 'notes'),
      eb('isTop', '=', 0),
      eb('updatedAt', '<', before),
      eb('unpinnedAt', '<', before),
      // Imported notes keep their old dates.
      eb.not(
        eb.exists(
          eb
            .selectFrom('importedNote')
            .innerJoin('importJob', 'importJob.id', 'importedNote.jobId')
            .select('noteId')
            .whereRef('noteId', '=', 'note.id')
            .where('importJob.createdAt', '>=', before),
        ),
      ),
    ])
  const notes = database.selectFrom('note').select('id').where(isOld)
  await eachInPieces(database, await notes.execute(), (transaction, { id }) =>
    transaction
      .updateTable('note')
      .set({ archived: true, version: sql`version + 1` })
      .where('id', '=', id)
      .where(isOld)
      .execute(),
  )
}
