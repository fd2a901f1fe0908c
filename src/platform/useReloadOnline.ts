import { useEffect, useEffectEvent } from 'react'

/** Queries load by themselves once the connection is back. This does it for what is loaded without them. */
export function useReloadOnline(hasFailed: boolean, reload: () => unknown) {
  const reloadFailed = useEffectEvent(() => void reload())
  useEffect(() => {
    if (!hasFailed) return
    const onOnline = () => reloadFailed()
    window.addEventListener('online', onOnline)
    return () => window.removeEventListener('online', onOnline)
  }, [hasFailed])
}
