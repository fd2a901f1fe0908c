import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { type CompanionState, defaultPreferences } from '../../contracts/companion/companion.ts'
import { notifyCompanionActivity } from '../../stores/frame/companionActivity.ts'
import { useCompanion, useSharedCompanion } from '../useCompanion.ts'
import { useAwardFeedback } from './useAwardFeedback.ts'

vi.mock('../useCompanion.ts')

const stateWith = (...ids: string[]): CompanionState => ({
  activeAdoption: null,
  adoptions: [],
  preferences: defaultPreferences,
  recentAwards: ids.map((id) => ({ id, points: 1, previousForm: 1, currentForm: 1, completed: false })),
  canAdopt: true,
})

test('a note that is written before the companion has loaded reports no old Sparks, the next one its own', async () => {
  const setFeedback = vi.fn()
  vi.mocked(useSharedCompanion, { partial: true }).mockReturnValue({ setFeedback })
  const answer = (state: CompanionState | undefined, ...ids: string[]) => {
    const refresh = vi.fn().mockResolvedValue({ data: stateWith(...ids) })
    vi.mocked(useCompanion, { partial: true }).mockReturnValue({ state, refresh })
    return refresh
  }
  const first = answer(undefined, 'first', 'old')
  const { rerender, unmount } = renderHook(useAwardFeedback)
  notifyCompanionActivity()
  await first.mock.results[0]?.value
  expect(setFeedback).not.toHaveBeenCalled()

  answer(stateWith('first', 'old'), 'second', 'first', 'old')
  rerender()
  notifyCompanionActivity()
  await vi.waitFor(() => expect(setFeedback).toHaveBeenCalledOnce())
  expect(setFeedback.mock.lastCall?.[0](undefined)).toMatchObject({ points: 1, award: { id: 'second' } })
  unmount()
})
