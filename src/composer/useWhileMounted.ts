import { useIsMounted } from '../platform/useIsMounted.ts'

/**
 * Wraps a callback so that it does nothing after the component has unmounted: a late response must not close what the
 * user has opened since.
 */
export function useWhileMounted<Args extends unknown[], Result>(callback?: (...args: Args) => Result) {
  const isMounted = useIsMounted()
  return (...args: Args) => (isMounted.current ? callback?.(...args) : undefined)
}
