import { sql } from 'kysely'
import { expect, test } from 'vitest'
import { extractHashtags } from '../../src/contracts/tags/hashtags/hashtags.ts'
import { startCallers } from '../testCallers.ts'
import { firstNoteTexts } from './firstNoteTexts.ts'

const { database, signUp } = startCallers()

test('who skipped the tour gets its two notes when it is shown again, once and only without notes', async () => {
  const api = await signUp('ann')
  const count = async () => (await api.note.list({})).items.length
  await api.onboarding.dismiss({ step: 'welcome' })
  expect(await count()).toBe(0)
  await api.onboarding.restart()
  for (const step of ['homepage', 'companions'] as const) await api.onboarding.pause({ step })
  expect(await count()).toBe(2)

  const writer = await signUp('ben')
  await writer.onboarding.dismiss({ step: 'welcome' })
  await writer.note.create({ content: 'My own' })
  await writer.onboarding.restart()
  await writer.onboarding.pause({ step: 'homepage' })
  expect((await writer.note.list({})).items).toHaveLength(1)
})

test("the first notes have the page's language", async () => {
  const api = await signUp('dora')
  await api.onboarding.pause({ step: 'homepage', language: 'de' })
  const titles = (await api.note.list({})).items.map(({ title }) => title)
  expect(titles).toContain(firstNoteTexts.de.title)
})

test('the tour has both notes at its next step, also if the service ended between them', async () => {
  const api = await signUp('cid')
  await sql`CREATE TRIGGER ending BEFORE INSERT ON note WHEN new.type = 'QUENZ'
    BEGIN SELECT RAISE(ABORT, 'ending'); END`.execute(database)
  await expect(api.onboarding.pause({ step: 'homepage' })).rejects.toThrow('ending')
  await sql`DROP TRIGGER ending`.execute(database)
  await api.onboarding.pause({ step: 'homepage' })
  expect((await api.note.list({})).items).toHaveLength(2)
})

test.each(Object.entries(firstNoteTexts))('both first notes in "%s" have one tag, the same', (_, notes) => {
  const tags = extractHashtags(notes.todo)
  expect(tags).toHaveLength(1)
  expect(extractHashtags(notes.article)).toEqual(tags)
})
