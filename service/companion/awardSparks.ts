import { randomUUID } from 'node:crypto'
import type { CompanionActivity, CompanionPreferences } from '../../src/contracts/companion/companion.ts'
import { now } from '../database/clock.ts'
import type { Database } from '../database/openDatabase.ts'
import { readPreferences } from './readCompanions.ts'

const rewards = {
  NOTE_CREATED: 'noteCreatedReward',
  NOTE_UPDATED: 'noteUpdatedReward',
  AI_ANSWERED: 'aiAnsweredReward',
  APP_ACTIVITY: 'appActivityReward',
} satisfies Record<CompanionActivity, keyof CompanionPreferences>

type AwardResult =
  | { status: 'no_active' | 'disabled' | 'duplicate' }
  | { status: 'awarded'; points: number; evolved: boolean; completed: boolean }

/**
 * Gives the active companion the Sparks of an activity. `occurrence` names what was done, and earns once. Call it in the
 * transaction that stores the activity: the client asks for new awards as soon as that is saved.
 */
export async function awardSparks(
  transaction: Database,
  ownerId: string,
  activity: CompanionActivity,
  occurrence: string,
): Promise<AwardResult> {
  const adoption = await transaction
    .selectFrom('companionAdoption')
    .select(['id', 'currentForm', 'experience', 'thresholdsJson', 'completedAt'])
    .where('ownerId', '=', ownerId)
    .where('active', '=', 1)
    .executeTakeFirst()
  if (!adoption) return { status: 'no_active' }
  const preferences = await readPreferences(transaction, ownerId)
  const points = preferences[rewards[activity]]
  if (!preferences.enabled || points === 0) return { status: 'disabled' }

  const { id: adoptionId, currentForm: previousForm, completedAt } = adoption
  const experience = adoption.experience + points
  const thresholds: number[] = JSON.parse(adoption.thresholdsJson)
  const isReached = !completedAt && experience >= (thresholds[previousForm - 1] ?? 0)
  const completed = isReached && previousForm >= thresholds.length
  const evolved = isReached && !completed
  const currentForm = evolved ? previousForm + 1 : previousForm

  const time = now()
  const { numInsertedOrUpdatedRows } = await transaction
    .insertInto('companionAward')
    .values({
      id: randomUUID(),
      ownerId,
      adoptionId,
      activity,
      occurrence,
      points,
      previousForm,
      currentForm,
      completed,
      createdAt: time,
    })
    .onConflict((conflict) => conflict.columns(['ownerId', 'activity', 'occurrence']).doNothing())
    .executeTakeFirst()
  if (numInsertedOrUpdatedRows === 0n) return { status: 'duplicate' }
  await transaction
    .updateTable('companionAdoption')
    .set({ experience, currentForm, completedAt: completed ? time : completedAt })
    .where('id', '=', adoptionId)
    .execute()
  return { status: 'awarded', points, evolved, completed }
}
