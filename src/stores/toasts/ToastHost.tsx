import { useEffect, useState } from 'react'
import { whenFirstScreenShown } from '../../platform/idleTime.ts'
import { keepTrying } from '../../platform/keepTrying.ts'

type Toaster = typeof import('./Toaster.tsx')
type Render = (show: Toaster['show']) => void

let toaster: Toaster | undefined
let isRequested = false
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
    // Before all else that waits for the first screen: without toasts, nothing can say that the connection is lost.
    void whenFirstScreenShown().then(loadToaster)
  }, [])
  return library && <library.Toaster />
}

/** Shows a toast, or queues it until the code has loaded. */
export function showToast(id: string, render: Render) {
  if (toaster) {
    render(toaster.show)
  } else {
    queue.set(id, render)
    void loadToaster()
  }
}

/** Without an id, dismisses all toasts. */
export function dismissToast(id?: string) {
  if (toaster) toaster.close(id)
  else if (id === undefined) queue.clear()
  else queue.delete(id)
}

async function loadToaster() {
  if (isRequested) return
  isRequested = true
  toaster = await keepTrying(() => import('./Toaster.tsx'))
  for (const render of queue.values()) render(toaster.show)
  queue.clear()
  setLoaded(toaster)
}
