import { beforeEach, expect, test, vi } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { QuenzoStore } from '../notes/QuenzoStore.ts'
import { RootStore } from '../RootStore.ts'
import { saveSetting } from './saveSetting.ts'

const { config } = RootStore.Get(QuenzoStore)
let answers: (() => void)[]

/** Every save waits in `answers`. Values below 0 are refused. */
beforeEach(() => {
  answers = []
  config.setValue({ gap: 1, columns: 1 })
  fakeProcedures({
    'config.set': async ({ key, value }: { key: string; value: number }) => {
      await new Promise<void>((resolve) => answers.push(resolve))
      if (value < 0) throw new Error('No')
      return { gap: 9, columns: 9, [key]: value }
    },
  })
})

const answer = async (index: number) => {
  await vi.waitFor(() => expect(answers.length).toBeGreaterThan(index))
  answers[index]?.()
}

test('an answer shows its own setting alone, and no older choice', async () => {
  const first = saveSetting('gap', 2)
  // A later tick, or both would travel in one request.
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  const second = saveSetting('gap', 3)
  expect(config.value).toMatchObject({ gap: 3, columns: 1 })
  await answer(1)
  await second
  await answer(0)
  await first
  expect(config.value).toMatchObject({ gap: 3, columns: 1 })
})

test('a refused choice returns to what the service has, not to another refused one', async () => {
  const changes = [saveSetting('gap', -1), saveSetting('gap', -2)]
  for (const index of [0, 1]) await answer(index)
  expect((await Promise.allSettled(changes)).map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect(config.value).toMatchObject({ gap: 1 })
})

test('a setting with several options keeps those that another window has changed', async () => {
  // What the service has by now.
  let view = { gap: 1, columns: 4, width: 1 }
  config.setValue({ quenzoViewSettings: { gap: 1, columns: 1, width: 1 } })
  fakeProcedures({
    'config.get': async () => ({ quenzoViewSettings: view }),
    'config.set': async ({ value }: { value: typeof view }) => {
      view = value
      return { quenzoViewSettings: view }
    },
  })
  const change = (options: Partial<typeof view>) =>
    saveSetting('quenzoViewSettings', (latest: { quenzoViewSettings?: object }) => ({
      ...latest.quenzoViewSettings,
      ...options,
    }))
  const saving = [change({ gap: 2 }), change({ width: 3 })]
  expect(config.value?.quenzoViewSettings).toEqual({ gap: 2, columns: 1, width: 3 })
  await Promise.all(saving)
  expect(view).toEqual({ gap: 2, columns: 4, width: 3 })
  expect(config.value?.quenzoViewSettings).toEqual(view)
})
