import { beforeEach, expect, test } from 'vitest'
import type { CompanionPreferences } from '../../src/contracts/companion/companion.ts'
import { startCallers } from '../testCallers.ts'
import { awardSparks } from './awardSparks.ts'

const { as, database } = startCallers()

let users = 0
let userId = ''
let ann: ReturnType<typeof as>
beforeEach(() => {
  users += 1
  userId = `user ${users}`
  ann = as(userId)
})

const write = (content: string, id: string = crypto.randomUUID()) =>
  ann.note.create({ id, content, type: 'QUENZ' })

async function active() {
  const { activeAdoption } = await ann.companion.state()
  if (!activeAdoption) throw new Error('No companion is active')
  return activeAdoption
}

const earned = async () => (await ann.companion.state()).recentAwards.map(({ points }) => points)

test('notes earn Sparks once, and changed texts once a day', async () => {
  await write('Before')
  await ann.companion.adopt({ speciesId: 'haqiu' })
  const { id } = await write('First')
  await write('First', id)
  const change = (content: string) => ann.note.update({ id, baseVersion: 1, content })
  await change('Second')
  await change('Third')
  await ann.note.archive({ id, archived: true })
  expect(await earned()).toEqual([1, 3])
  expect(await active()).toMatchObject({ experience: 4, currentForm: 1 })
})

test('renamed tags earn nothing', async () => {
  await write('#garden')
  await ann.companion.adopt({ speciesId: 'haqiu' })
  const [tag] = await ann.tag.tree()
  await ann.tag.rename({ id: tag?.id ?? '', newName: 'orchard' })
  expect(await earned()).toEqual([])
})

test('an award leads one form on, and after the last form the companion only collects', async () => {
  await ann.companion.adopt({ speciesId: 'haqiu' })
  const { id: adoptionId } = await active()
  await write('First')
  await ann.companion.updateThresholds({ adoptionId, thresholds: [1, 2] })
  expect(await active()).toMatchObject({ currentForm: 1, completedAt: null })
  await write('Second')
  expect(await active()).toMatchObject({ currentForm: 2, completedAt: null })
  await write('Third')
  expect(await active()).toMatchObject({ currentForm: 2, completedAt: expect.any(Date), experience: 9 })
  await write('Fourth')
  expect(await active()).toMatchObject({ currentForm: 2, experience: 12 })
  const { recentAwards } = await ann.companion.state()
  expect(recentAwards.map(({ currentForm, completed }) => [currentForm, completed])).toEqual([
    [2, false],
    [2, true],
    [2, false],
    [1, false],
  ])
})

test('one companion is active at a time, and a species is adopted once', async () => {
  const results = await Promise.allSettled([
    ann.companion.adopt({ speciesId: 'lucai' }),
    ann.companion.adopt({ speciesId: 'lucai' }),
    ann.companion.adopt({ speciesId: 'puchi' }),
  ])
  expect(results.map(({ status }) => status).sort()).toEqual(['fulfilled', 'fulfilled', 'rejected'])
  const { adoptions } = await ann.companion.state()
  expect(adoptions.filter((adoption) => adoption.active)).toHaveLength(1)
  const paused = adoptions.find((adoption) => !adoption.active)
  await ann.companion.setActive({ adoptionId: paused?.id ?? '' })
  expect((await active()).id).toBe(paused?.id)

  const stranger = as('a stranger')
  await expect(stranger.companion.setActive({ adoptionId: paused?.id ?? '' })).rejects.toThrow(
    /does not live with you/,
  )
  await expect(ann.companion.setActive({ adoptionId: 'none' })).rejects.toThrow(/does not live with you/)
  expect((await active()).id).toBe(paused?.id)
})

test.each<[Partial<CompanionPreferences>, number[]]>([
  [{ enabled: false }, []],
  [{ noteCreatedReward: 0 }, []],
  [{ noteCreatedReward: 10, soundEnabled: true }, [10]],
])('with %j a new note earns %j', async (preferences, points) => {
  await ann.companion.adopt({ speciesId: 'yanzai' })
  await ann.companion.updatePreferences({ soundEnabled: false })
  await ann.companion.updatePreferences(preferences)
  await write('Text')
  expect(await earned()).toEqual(points)
  expect((await ann.companion.state()).preferences).toMatchObject({ showFloating: true, ...preferences })
})

test('an activity without a companion, or a second time, says so', async () => {
  const award = () => awardSparks(database, userId, 'APP_ACTIVITY', 'habits run 2026-12-27')
  expect(await award()).toEqual({ status: 'no_active' })
  await ann.companion.adopt({ speciesId: 'yanzai' })
  expect(await award()).toEqual({ status: 'awarded', points: 1, evolved: false, completed: false })
  expect(await award()).toEqual({ status: 'duplicate' })
})

test.each([
  [[5], 'A companion has at least 2 milestones.'],
  [[10, 10], 'thresholds must be strictly increasing'],
  [[1, 2, 3], 'This companion has 2 forms, so it needs 2 milestones.'],
  [[1, 2, 3, 4, 5], 'A companion has at most 4 milestones.'],
])('milestones %j are refused', async (thresholds, message) => {
  await ann.companion.adopt({ speciesId: 'baobao' })
  const { id: adoptionId } = await active()
  await expect(ann.companion.updateThresholds({ adoptionId, thresholds })).rejects.toThrow(message)
})
