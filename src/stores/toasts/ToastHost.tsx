import { useEffect, useState } from 'react'
import { loadToastLibrary, toastLibrary } from './toastDelivery.ts'

/** By then the first screen can be used; waiting for the first message would lose those of a lost connection. */
const preloadDelay = 2000

export function ToastHost() {
  const [library, setLibrary] = useState<Awaited<typeof toastLibrary>>()
  useEffect(() => {
    void toastLibrary.then(setLibrary)
    const timer = setTimeout(loadToastLibrary, preloadDelay)
    return () => clearTimeout(timer)
  }, [])
  return library && <library.Toaster />
}
