import {
  type CompanionPreferences,
  type CompanionState,
  companionForms,
  defaultPreferences,
} from '../../src/contracts/companion/companion.ts'
import type { Database } from '../database/openDatabase.ts'

const recentAwards = 20

export async function readCompanions(database: Database, ownerId: string): Promise<CompanionState> {
  const rows = await database
    .selectFrom('companionAdoption')
    .selectAll()
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt')
    .execute()
  const adoptions = rows.map(({ id, speciesId, currentForm, experience, ...row }) => ({
    id,
    speciesId,
    active: row.active === 1,
    completedAt: row.completedAt === null ? null : new Date(row.completedAt),
    currentForm,
    experience,
    thresholds: JSON.parse(row.thresholdsJson),
  }))
  const awards = await database
    .selectFrom('companionAward')
    .select(['id', 'points', 'previousForm', 'currentForm', 'completed'])
    .where('ownerId', '=', ownerId)
    .orderBy('createdAt', 'desc')
    .limit(recentAwards)
    .execute()
  return {
    activeAdoption: adoptions.find(({ active }) => active) ?? null,
    adoptions,
    preferences: await readPreferences(database, ownerId),
    recentAwards: awards.map((award) => ({ ...award, completed: award.completed === 1 })),
    canAdopt: adoptions.length < Object.keys(companionForms).length,
  }
}

export async function readPreferences(database: Database, ownerId: string): Promise<CompanionPreferences> {
  const changed = await database
    .selectFrom('companionPreference')
    .select('preferencesJson')
    .where('ownerId', '=', ownerId)
    .executeTakeFirst()
  return { ...defaultPreferences, ...(changed && JSON.parse(changed.preferencesJson)) }
}
