import { expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'

test('two windows choose options of one setting, and neither takes back what the other has chosen', async () => {
  const { config } = await startCallers().signUp('ann')
  const opened = { gap: 8, columns: 2 }
  await config.set({ key: 'view', value: opened, options: ['gap'] })
  await config.set({ key: 'view', value: { ...opened, gap: 12 }, options: ['gap'] })
  const answer = await config.set({ key: 'view', value: { ...opened, columns: 3 }, options: ['columns'] })
  expect(answer).toMatchObject({ view: { gap: 12, columns: 3 } })
  expect(await config.set({ key: 'view', value: opened })).toMatchObject({ view: opened })
  const whole = { ...opened, sort: 'createdAt' }
  expect(await config.set({ key: 'view', value: whole, options: ['gap'] })).toMatchObject({ view: whole })
  await config.set({ key: 'list', value: [1, 2] })
  expect(await config.set({ key: 'list', value: [3], options: ['0'] })).toMatchObject({ list: [3] })
})
