import { useEffect, useState } from 'react'
import { loadedMathPlugins, loadMathPlugins } from './loadMathPlugins.ts'

/** Loads the plugins if the text may contain a formula, and returns them once they are there. */
export function useMathPlugins(isNeeded: boolean) {
  const [math, setMath] = useState(loadedMathPlugins)
  useEffect(() => {
    if (!isNeeded || math) return
    let isMounted = true
    loadMathPlugins().then(
      (plugins) => isMounted && setMath(plugins),
      (error) => console.error('Loading the math plugins failed, formulas stay as source:', error),
    )
    return () => {
      isMounted = false
    }
  }, [isNeeded, math])
  return isNeeded ? math : undefined
}
