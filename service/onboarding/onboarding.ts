import type { z } from 'zod'
import type { onboardingInputs } from '../../src/contracts/onboarding/onboardingInputs.ts'
import type { OnboardingState } from '../../src/contracts/onboarding/onboardingState.ts'
import type { Database } from '../database/openDatabase.ts'
import { publicPosts } from '../publishing/blog/publicPosts.ts'
import { writeFirstNotes } from './firstNotes.ts'

type Pause = z.output<typeof onboardingInputs.pause>

interface Owner {
  database: Database
  userId: string
}

const readRow = ({ database, userId }: Owner) =>
  database.selectFrom('onboarding').selectAll().where('ownerId', '=', userId).executeTakeFirst()

/** Accounts begin with the tour, but those from before there was one. */
async function isNew({ database, userId }: Owner): Promise<boolean> {
  const { time } = await database.selectFrom('tourStart').select('time').executeTakeFirstOrThrow()
  const { createdAt } = await database
    .selectFrom('user')
    .select('createdAt')
    .where('id', '=', userId)
    .executeTakeFirstOrThrow()
  return new Date(createdAt).getTime() >= time
}

export async function readOnboarding(owner: Owner): Promise<OnboardingState> {
  const row = await readRow(owner)
  const isRunning = row ? row.isRunning === 1 : await isNew(owner)
  const posts = publicPosts(owner.database).where('blogPost.ownerId', '=', owner.userId)
  const post = await posts
    .innerJoin('user', 'user.id', 'blogPost.ownerId')
    .select('username')
    .executeTakeFirst()
  const published =
    row?.publishedNoteId &&
    (await posts
      .select('blogPost.noteId')
      .where('blogPost.noteId', '=', row.publishedNoteId)
      .executeTakeFirst())
  return {
    shouldStart: isRunning,
    showMascot: !isRunning,
    step: row?.step ?? (isRunning ? 'welcome' : 'complete'),
    version: 1,
    username: post?.username ?? undefined,
    publishedNoteId: row?.publishedNoteId ?? undefined,
    todoNoteId: row?.todoNoteId ?? undefined,
    demoMode: published ? 'unpublish' : 'publish',
  }
}

/** Saves the step that the user has moved to. An account without notes gets two, once: some steps point at notes. */
export const pauseOnboarding = ({ database, userId }: Owner, { step, language }: Pause) =>
  // A single note would keep the next step from writing both.
  database.transaction().execute(async (transaction) => {
    const owner = { database: transaction, userId }
    if ((await readRow(owner))?.todoNoteId) return save(owner, { step, isRunning: true })
    const note = await transaction
      .selectFrom('note')
      .select('id')
      .where('ownerId', '=', userId)
      .executeTakeFirst()
    const firstNotes = note ? {} : await writeFirstNotes(transaction, userId, language)
    await save(owner, { step, isRunning: true, ...firstNotes })
  })

export const endOnboarding = (owner: Owner, step: string) => save(owner, { step, isRunning: false })

export const restartOnboarding = (owner: Owner) => save(owner, { step: 'welcome', isRunning: true })

interface Progress {
  step: string
  isRunning: boolean
  publishedNoteId?: string
  todoNoteId?: string
}

async function save({ database, userId }: Owner, progress: Progress) {
  await database
    .insertInto('onboarding')
    .values({ publishedNoteId: null, todoNoteId: null, ...progress, ownerId: userId })
    .onConflict((known) => known.column('ownerId').doUpdateSet(progress))
    .execute()
}
