import { beforeEach, expect, test, vi } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { saveSetting } from './saveSetting.ts'
import { readSettings, userSettings } from './userSettings.ts'

let answers: (() => void)[]
let calls: ReturnType<typeof fakeProcedures>

/** Every save waits in `answers`. Values below 0 are refused. */
beforeEach(() => {
  answers = []
  userSettings.setValue({ cardGap: 1, largeDeviceCardColumns: 1 })
  calls = fakeProcedures({
    'config.get': () => ({ cardGap: 1, largeDeviceCardColumns: 1 }),
    'config.set': async ({ key, value }: { key: string; value: number }) => {
      await new Promise<void>((resolve) => answers.push(resolve))
      if (value < 0) throw new Error('No')
      return { cardGap: 9, largeDeviceCardColumns: 9, [key]: value }
    },
  })
})

const answer = async (index: number) => {
  await vi.waitFor(() => expect(answers.length).toBeGreaterThan(index))
  answers[index]?.()
}

const sentValues = () => calls.flatMap(([procedure, input]) => (procedure === 'config.set' ? [input] : []))

test('choices are saved in their order, and no answer brings an older one back', async () => {
  const saving = [saveSetting('cardGap', 2)]
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  saving.push(saveSetting('cardGap', 3), saveSetting('cardGap', 4), saveSetting('largeDeviceCardColumns', 5))
  await answer(1)
  await answer(0)
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  expect(userSettings.value).toMatchObject({ cardGap: 4, largeDeviceCardColumns: 5 })
  await answer(2)
  await Promise.all(saving)
  expect(sentValues()).toMatchObject([{ value: 2 }, { value: 5 }, { value: 4 }])
  expect(userSettings.value).toMatchObject({ cardGap: 4, largeDeviceCardColumns: 5 })
})

test('a refused choice returns to what the service has, not to another refused one', async () => {
  const isRefused = (value: number) => expect(saveSetting('cardGap', value)).rejects.toThrow('No')
  const refusals = [isRefused(-1)]
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  // As when the window gets the focus.
  await readSettings()
  expect(userSettings.value).toMatchObject({ cardGap: -1 })
  refusals.push(isRefused(-2))
  for (const index of [0, 1]) await answer(index)
  await Promise.all(refusals)
  expect(userSettings.value).toMatchObject({ cardGap: 1 })
})

test('a choice that was saved stays, although the answer was lost', async () => {
  let cardGap = 1
  fakeProcedures({
    'config.get': () => ({ cardGap }),
    'config.set': ({ value }: { value: number }) => {
      cardGap = value
      throw new Error('Lost')
    },
  })
  await expect(saveSetting('cardGap', 2)).rejects.toThrow('Lost')
  await vi.waitFor(() => expect(userSettings.value).toMatchObject({ cardGap: 2 }))
})

test('of a setting with several options, the service learns which were chosen', async () => {
  const saving = [saveSetting('cardGap', 2, { options: ['first'] })]
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  for (const name of ['second', 'third', 'second'])
    saving.push(saveSetting('cardGap', 3, { options: [name] }))
  for (const index of [0, 1]) await answer(index)
  await Promise.all(saving)
  expect(sentValues()).toMatchObject([{ options: ['first'] }, { options: ['second', 'third'] }])
})

test('a response that is older than a choice does not undo it', async () => {
  const stored = { theme: 'light', language: 'en' }
  const late: (() => void)[] = []
  fakeProcedures({
    'config.get': async () => {
      const response = { ...stored }
      if (late.length === 0) await new Promise<void>((resolve) => late.push(resolve))
      return response
    },
    'config.set': ({ key, value }: { key: string; value: unknown }) =>
      Object.assign(stored, { [key]: value }),
  })
  const reading = readSettings()
  await saveSetting('theme', 'dark')
  late[0]?.()
  await reading
  expect(userSettings.value).toMatchObject({ theme: 'dark', language: 'en' })
})
