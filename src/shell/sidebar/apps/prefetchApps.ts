import { type RefObject, useEffect, useEffectEvent } from 'react'
import { prefetchContribution } from '../../../apps/contributions/prefetchContribution.ts'
import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import { idleTime } from '../../../platform/idleTime.ts'

/** Its page will say what is wrong. */
const prefetch = (item: AppContribution, language: string) =>
  prefetchContribution(item, language).catch(() => {})

/** Loads an App when the pointer, a finger or the focus reaches its entry. */
export function usePrefetchOnApproach(
  list: RefObject<HTMLElement | null>,
  apps: ReadonlyMap<string, AppContribution>,
  language: string,
) {
  const approach = useEffectEvent(({ target }: Event) => {
    const row = target instanceof Element && target.closest<HTMLElement>('[data-sortable-row]')
    const item = row && apps.get(row.dataset.sortableRow ?? '')
    if (item) void prefetch(item, language)
  })
  useEffect(() => {
    const controller = new AbortController()
    const listen = (event: Event) => approach(event)
    for (const type of ['pointerover', 'focusin', 'touchstart'])
      list.current?.addEventListener(type, listen, { signal: controller.signal, passive: true })
    return () => controller.abort()
  }, [list])
}

export function usePrefetchWhenIdle(items: readonly AppContribution[], language: string) {
  const prefetchAll = useEffectEvent(async (signal: AbortSignal) => {
    // One after the other, so that ten Apps don't hold up what the user is doing.
    for (const item of items) {
      await idleTime(1000)
      if (signal.aborted) return
      await prefetch(item, language)
    }
  })
  const state = JSON.stringify([
    language,
    ...items.map(({ installationId, releaseId, target, viewId, enabled }) => [
      installationId,
      releaseId,
      target,
      viewId,
      enabled,
    ]),
  ])
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new list of the same Apps needs no prefetch
  useEffect(() => {
    const controller = new AbortController()
    void prefetchAll(controller.signal)
    return () => controller.abort()
  }, [state])
}
