import { useEffect, useState } from 'react'
import { brandIconLoaders, flatIconCache, normalizeIconSvg } from './flatIcons.ts'

/** The drawing of a flat icon: nothing while a brand mark loads, or when it can't, "info" for an unknown name. */
export function useFlatIconSvg(name: string): string | undefined {
  const [, showLoaded] = useState('')
  const loadBrand = flatIconCache.has(name) ? undefined : brandIconLoaders.get(name)

  useEffect(() => {
    if (!loadBrand) return
    let isWanted = true
    loadBrand().then(
      (svg) => {
        flatIconCache.set(name, normalizeIconSvg(svg))
        if (isWanted) showLoaded(name)
      },
      () => {
        // The name beside the mark says the same.
      },
    )
    return () => {
      isWanted = false
    }
  }, [name, loadBrand])

  return loadBrand ? undefined : (flatIconCache.get(name) ?? flatIconCache.get('info'))
}
