import { type ComponentType, useEffect, useState } from 'react'
import { loadScreenCode } from './loadScreenCode.ts'

/**
 * A component whose code loads when it first mounts, or earlier with `preload`. Until then it renders nothing. Not built
 * on Suspense, which delays loaded content by up to 300 ms after another fallback: at start, where one part loads the
 * next, these delays add up.
 */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: ComponentType<Props> | undefined

  async function preload() {
    loaded ??= await load()
    return loaded
  }

  // biome-ignore lint/correctness/noComponentHookFactories: called at module level, once per component
  function OnDemand(props: Props) {
    const [Component, setComponent] = useState(() => loaded)
    useEffect(() => {
      loadScreenCode(preload).then(
        (component) => setComponent(() => component),
        (error) =>
          setComponent(() => {
            // Thrown during render, so that the error boundary catches it.
            throw error
          }),
      )
    }, [])
    return Component && <Component {...props} />
  }

  return Object.assign(OnDemand, { preload, isLoaded: () => loaded !== undefined })
}
