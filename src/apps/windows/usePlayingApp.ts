import { useEffect, useState } from 'react'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { appWindows } from './AppWindowStore.ts'

/** How long each App is shown if several are playing, in milliseconds. */
const turn = 5000

export const pickBySeed = <Item>(list: readonly Item[], seed: number): Item | undefined =>
  list[Math.abs(seed) % list.length]

interface View {
  item: Pick<AppContribution, 'key' | 'appId'>
}

/** Returns the id of the playing App. Alternates if there are several. Call it in an observer. */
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
