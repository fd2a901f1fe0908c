import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import {
  type CompanionPreferences,
  companionForms,
  type SpeciesId,
} from '../../src/contracts/companion/companion.ts'
import { now } from '../database/clock.ts'
import type { Database } from '../database/openDatabase.ts'

/** Sparks in all that end each form, until the user changes them. */
const firstThresholds = [30, 120, 300, 600]

const noSuchAdoption = () =>
  new TRPCError({ code: 'NOT_FOUND', message: 'This companion does not live with you.' })

/** The new companion becomes the active one. */
export const adopt = (database: Database, ownerId: string, speciesId: SpeciesId) =>
  database.transaction().execute(async (transaction) => {
    const known = await transaction
      .selectFrom('companionAdoption')
      .select('id')
      .where('ownerId', '=', ownerId)
      .where('speciesId', '=', speciesId)
      .executeTakeFirst()
    if (known) throw new TRPCError({ code: 'CONFLICT', message: 'This companion lives with you already.' })
    await pause(transaction, ownerId)
    await transaction
      .insertInto('companionAdoption')
      .values({
        id: randomUUID(),
        ownerId,
        speciesId,
        active: true,
        currentForm: 1,
        experience: 0,
        thresholdsJson: JSON.stringify(firstThresholds.slice(0, companionForms[speciesId])),
        completedAt: null,
        createdAt: now(),
      })
      .execute()
  })

export const setActive = (database: Database, ownerId: string, adoptionId: string) =>
  database.transaction().execute(async (transaction) => {
    await pause(transaction, ownerId)
    const { numUpdatedRows } = await transaction
      .updateTable('companionAdoption')
      .set({ active: true })
      .where('ownerId', '=', ownerId)
      .where('id', '=', adoptionId)
      .executeTakeFirst()
    // Rolls back, so that the companion before stays active.
    if (numUpdatedRows === 0n) throw noSuchAdoption()
  })

const pause = (database: Database, ownerId: string) =>
  database
    .updateTable('companionAdoption')
    .set({ active: false })
    .where('ownerId', '=', ownerId)
    .where('active', '=', 1)
    .execute()

export async function updatePreferences(
  database: Database,
  ownerId: string,
  change: Partial<CompanionPreferences>,
) {
  const preferencesJson = JSON.stringify(change)
  await database
    .insertInto('companionPreference')
    .values({ ownerId, preferencesJson })
    .onConflict((conflict) =>
      conflict.column('ownerId').doUpdateSet({
        preferencesJson: sql`json_patch(companionPreference.preferencesJson, excluded.preferencesJson)`,
      }),
    )
    .execute()
}

/** Changes no form by itself: the next award does. */
export async function updateThresholds(
  database: Database,
  ownerId: string,
  { adoptionId, thresholds }: { adoptionId: string; thresholds: readonly number[] },
) {
  const adoption = await database
    .selectFrom('companionAdoption')
    .select('speciesId')
    .where('ownerId', '=', ownerId)
    .where('id', '=', adoptionId)
    .executeTakeFirst()
  if (!adoption) throw noSuchAdoption()
  const forms = companionForms[adoption.speciesId]
  if (thresholds.length !== forms) {
    const message = `This companion has ${forms} forms, so it needs ${forms} milestones.`
    throw new TRPCError({ code: 'BAD_REQUEST', message })
  }
  await database
    .updateTable('companionAdoption')
    .set({ thresholdsJson: JSON.stringify(thresholds) })
    .where('id', '=', adoptionId)
    .execute()
}
