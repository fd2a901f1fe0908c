import { useEffect, useState } from 'react'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { appWindows } from './AppWindowStore.ts'

/** Milliseconds for which one of several playing Apps is shown. */
const turn = 5000

export const pickBySeed = <Item>(list: readonly Item[], seed: number): Item | undefined =>
  list[Math.abs(seed) % list.length]

interface View {
  item: Pick<AppContribution, 'key' | 'appId'>
}

/** The App that is playing, for observers. Several take turns. */
export function usePlayingApp(views: readonly View[]): string | undefined {
  const playing = views.filter(({ item }) => appWindows.states.get(item.key)?.playing)
  const keys = playing.map(({ item }) => item.key).join(' ')
  const [{ tick, of }, setTurn] = useState({ tick: 0, of: keys })
  if (of !== keys) setTurn({ tick: 0, of: keys })
  const isShared = playing.length > 1
  useEffect(() => {
    if (!isShared) return
    const timer = setInterval(() => setTurn(({ tick }) => ({ tick: tick + 1, of: keys })), turn)
    return () => clearInterval(timer)
  }, [isShared, keys])
  return pickBySeed(playing, tick)?.item.appId
}
