import { type ComponentType, useEffect, useState } from 'react'
import { loadScreenCode } from './loadScreenCode.ts'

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
  function ScreenOnDemand(props: Props) {
    const [Screen, setScreen] = useState(() => loaded)
    useEffect(() => {
      loadScreenCode(preload).then(
        (screen) => setScreen(() => screen),
        (error) =>
          setScreen(() => {
            // Thrown during render, so that the error boundary catches it.
            throw error
          }),
      )
    }, [])
    return Screen && <Screen {...props} />
  }

  return Object.assign(ScreenOnDemand, { preload })
}
