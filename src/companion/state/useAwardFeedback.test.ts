import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { defaultPreferences } from '../../contracts/companion/companion.ts'
import { notifyCompanionActivity } from '../../stores/frame/companionActivity.ts'
import { useCompanion, useSharedCompanion } from '../useCompanion.ts'
import { useAwardFeedback } from './useAwardFeedback.ts'

vi.mock('../useCompanion.ts')

const answer = (...ids: string[]) => ({
  data: {
    preferences: defaultPreferences,
    recentAwards: ids.map((id) => ({ id, points: 1, previousForm: 1, currentForm: 1, completed: false })),
  },
})

test.each([
  ['nothing', 0, ['old']],
  ['Sparks', 1, ['new', 'old']],
])('a note that earns %s before the companion has loaded is reported %i times', async (_, reports, after) => {
  const refresh = vi
    .fn()
    .mockResolvedValueOnce(answer('old'))
    .mockResolvedValue(answer(...after))
  const setFeedback = vi.fn()
  vi.mocked(useCompanion, { partial: true }).mockReturnValue({ refresh })
  vi.mocked(useSharedCompanion, { partial: true }).mockReturnValue({ setFeedback })
  const { unmount } = renderHook(useAwardFeedback)
  notifyCompanionActivity()
  await vi.waitFor(() => expect(refresh).toHaveBeenCalledTimes(2))
  expect(setFeedback).toHaveBeenCalledTimes(reports)
  unmount()
})
