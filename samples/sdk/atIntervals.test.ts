import { expect, test, vi } from 'vitest'
import { atIntervals } from './atIntervals.ts'

test('a call that comes during a run is carried out, also if that run fails', async () => {
  const run = vi.fn(async () => {})
  run.mockRejectedValueOnce(new Error('refused'))
  const call = atIntervals(1, run)
  await Promise.allSettled([call(), call()])
  expect(run).toHaveBeenCalledTimes(2)
})
