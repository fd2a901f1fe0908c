import { useEffect, useEffectEvent, useRef } from 'react'
import { COMPANION_ACTIVITY_EVENT } from '../../stores/frame/companionActivity.ts'
import { useCompanion, useSharedCompanion } from '../useCompanion.ts'
import { hasEvolved } from './hasEvolved.ts'
import { newAwardsSince } from './newAwardsSince.ts'

/** Fetches new awards after each activity and reports them, except those from before the page was loaded. */
export function useAwardFeedback() {
  const { setFeedback } = useSharedCompanion()
  const { state, refresh } = useCompanion()
  const lastSeenId = useRef<string>(undefined)
  useEffect(() => {
    lastSeenId.current ??= state?.recentAwards[0]?.id
  }, [state])

  const report = useEffectEvent(async () => {
    // Users may write before the companion has loaded. Nothing tells then which awards are new.
    const isFirstAnswer = !state
    const { data, isError } = await refresh()
    if (isError || !data?.preferences.enabled) return
    const awards = isFirstAnswer ? [] : newAwardsSince(data.recentAwards, lastSeenId.current)
    lastSeenId.current = data.recentAwards[0]?.id
    // Prefer an award with a new form: a slightly newer one would hide it.
    const award = awards.find(hasEvolved) ?? awards[0]
    if (!award) return
    const points = awards.reduce((sum, each) => sum + each.points, 0)
    setFeedback((last) => ({ sequence: (last?.sequence ?? 0) + 1, points, award }))
  })
  useEffect(() => {
    const onActivity = () => void report()
    window.addEventListener(COMPANION_ACTIVITY_EVENT, onActivity)
    return () => window.removeEventListener(COMPANION_ACTIVITY_EVENT, onActivity)
  }, [])
}
