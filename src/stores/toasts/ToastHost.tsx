import { useEffect, useState } from 'react'

type Toaster = typeof import('./Toaster.tsx')
type Render = (show: Toaster['show']) => void

/** Milliseconds. Preloaded, so that toasts can still say that the connection is lost. */
const preloadDelay = 2000

let toaster: Toaster | undefined
let isLoading = false
let setLoaded: (toaster: Toaster) => void
const loaded = new Promise<Toaster>((resolve) => {
  setLoaded = resolve
})

/** Toasts shown before their code has loaded, by id: a later one with the same id replaces the earlier one. */
const queue = new Map<string, Render>()

/** Renders the toasts. Their code loads on demand. */
export function ToastHost() {
  const [library, setLibrary] = useState<Toaster>()
  useEffect(() => {
    void loaded.then(setLibrary)
    const timer = setTimeout(loadToaster, preloadDelay)
    return () => clearTimeout(timer)
  }, [])
  return library && <library.Toaster />
}

/** Shows a toast, or queues it until the code has loaded. */
export function showToast(id: string, render: Render) {
  if (toaster) {
    render(toaster.show)
  } else {
    queue.set(id, render)
    loadToaster()
  }
}

/** Without an id, dismisses all toasts. */
export function dismissToast(id?: string) {
  if (toaster) toaster.close(id)
  else if (id === undefined) queue.clear()
  else queue.delete(id)
}

function loadToaster() {
  if (isLoading || toaster) return
  isLoading = true
  void load()
}

async function load() {
  try {
    toaster = await import('./Toaster.tsx')
    for (const render of queue.values()) render(toaster.show)
    queue.clear()
    setLoaded(toaster)
  } catch (error) {
    // The next toast retries, and shows the queued ones too.
    isLoading = false
    console.error('Messages cannot be shown yet:', error)
  }
}
