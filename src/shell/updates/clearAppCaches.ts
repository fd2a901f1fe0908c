import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

/** Milliseconds for reading the toast before the page reloads. */
const reloadDelay = 1000

/** Deletes what the browser has cached of the application, and loads it again. Notes, drafts and settings stay. */
export async function clearAppCaches() {
  const toasts = RootStore.Get(ToastPlugin)
  try {
    if ('caches' in window) {
      const names = await caches.keys()
      await Promise.all(names.map((name) => caches.delete(name)))
    }
    if ('serviceWorker' in navigator) {
      const workers = await navigator.serviceWorker.getRegistrations()
      await Promise.all(workers.map((worker) => worker.unregister()))
    }
  } catch (error) {
    console.error('Failed to clear cache:', error)
    toasts.error(translations.t('failed-to-clear-cache'))
    return
  }
  toasts.success(translations.t('cache-cleared-successfully'))
  setTimeout(reloadPage, reloadDelay)
}

function reloadPage() {
  try {
    window.location.reload()
  } catch {
    const address = new URL(window.location.href)
    address.searchParams.set('_cache_bust', String(Date.now()))
    window.location.assign(address)
  }
}
