import { type ComponentType, useEffect, useState } from 'react'
import { loadScreenCode } from './loadScreenCode.ts'

/**
 * A component whose code loads when it is first shown, or earlier with `preload`; until then it shows nothing. It does
 * without Suspense, which holds loaded content back for up to 300 ms after anything else has begun to load: at start,
 * where one part loads the next, these waits add up.
 */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: ComponentType<Props> | undefined

  async function preload() {
    loaded ??= await load()
    return loaded
  }

  // biome-ignore lint/correctness/noComponentHookFactories: made once for each component, where it is imported
  function OnDemand(props: Props) {
    const [Component, setComponent] = useState(() => loaded)
    useEffect(() => {
      loadScreenCode(preload).then(
        (component) => setComponent(() => component),
        (error) =>
          setComponent(() => {
            // Thrown while rendering, so that the error screen shows.
            throw error
          }),
      )
    }, [])
    return Component && <Component {...props} />
  }

  return Object.assign(OnDemand, { preload, isLoaded: () => loaded !== undefined })
}
