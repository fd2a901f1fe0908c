import { type ComponentType, useEffect, useState } from 'react'
import { isPageServed } from '../platform/isPageServed.ts'
import { keepTrying } from '../platform/keepTrying.ts'
import { ServiceAwayMessage } from './controls/loading/ServiceAwayMessage.tsx'
import { loadScreenCode } from './loadScreenCode.ts'

interface Place {
  /** Other pages can be opened from here: without a connection, the screen waits for it, and they stay within reach. */
  isInFrame?: boolean
}

/**
 * A screen whose code loads when it first mounts, or earlier with `preload`. Without it there is nothing to show: the
 * page reloads once, and then shows the error screen. Everything smaller is `onDemand`.
 */
export function screenOnDemand<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: ComponentType<Props> | undefined

  async function preload() {
    loaded ??= await load()
    return loaded
  }

  // biome-ignore lint/correctness/noComponentHookFactories: called at module level, once per component
  function ScreenOnDemand(props: Props & Place) {
    const { isInFrame = false } = props
    const [Screen, setScreen] = useState(() => loaded)
    const [isWaiting, setWaiting] = useState(false)
    useEffect(() => {
      let isMounted = true
      const load = () =>
        isInFrame
          ? loadWhenServed(
              preload,
              () => isMounted,
              () => setWaiting(true),
            )
          : preload()
      loadScreenCode(load).then(
        (screen) => setScreen(() => screen),
        (error) =>
          setScreen(() => {
            // Thrown during render, so that the error boundary catches it.
            throw error
          }),
      )
      return () => {
        isMounted = false
      }
    }, [isInFrame])
    if (Screen) return <Screen {...props} />
    return isWaiting && <ServiceAwayMessage />
  }

  return Object.assign(ScreenOnDemand, { preload })
}

/** Tries again once the service can be reached. Never settles if nobody waits by then, or a failure would reload the page. */
async function loadWhenServed<Code>(
  load: () => Promise<Code>,
  isAwaited: () => boolean,
  onWait: () => void,
): Promise<Code> {
  try {
    return await load()
  } catch (error) {
    if (await isPageServed()) throw error
    onWait()
    await keepTrying(async () => {
      if (isAwaited() && !(await isPageServed())) throw error
    })
    return isAwaited() ? load() : new Promise(() => {})
  }
}
