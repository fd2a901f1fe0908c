import { useEffect, useState } from 'react'

/** Optional code of notes, loaded by the first note that needs it. */
interface LazyModule<Module> {
  load: () => Promise<Module>
  loaded?: Module
}

export const lazyModule = <Module>(load: () => Promise<Module>): LazyModule<Module> => ({ load })

/** Returns undefined while the module loads and null if that fails. Later notes get it on their first render. */
export function useLazyModule<Module>(
  lazy: LazyModule<Module>,
  isNeeded: boolean,
): Module | null | undefined {
  const [module, setModule] = useState<Module | null | undefined>(() => lazy.loaded)
  useEffect(() => {
    if (!isNeeded || module !== undefined) return
    let isMounted = true
    const update = (result: Module | null) => isMounted && setModule(() => result)
    lazy.load().then(
      (loaded) => {
        lazy.loaded = loaded
        update(loaded)
      },
      (error) => {
        console.error('Part of a note could not be loaded:', error)
        update(null)
      },
    )
    return () => {
      isMounted = false
    }
  }, [lazy, isNeeded, module])
  return module
}
