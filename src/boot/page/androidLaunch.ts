import { isAndroid } from '../../platform/phoneShell.ts'
import { isSignOutDue } from '../../transport/dueSignOut.ts'
import { probeNativeSession } from '../../transport/nativeSession.ts'
import { requestSession } from '../../transport/sessionPreload.ts'

const patience = 20_000
const usable = 'button, input, main, nav, [role="alert"]'

/** Asks the phone for its session while the code still loads. */
function startSession() {
  window.__quenzoNativeSessionPresence = probeNativeSession()
  // The cookie of a user who signed out without connection would still open their account.
  if (isSignOutDue()) return
  window.__quenzoStartupSession = requestSession()
  // Whoever takes the answer deals with its failure.
  window.__quenzoStartupSession.catch(() => {})
}

/** Covers the page until something on it can be used; after a long wait it offers to try again. */
function showSplash(splash: HTMLElement, root: HTMLElement) {
  const retry = document.getElementById('quenzo-launch-retry')
  retry?.addEventListener('click', () => location.reload())
  const timer = setTimeout(() => retry?.removeAttribute('hidden'), patience)
  splash.hidden = false
  const watcher = new MutationObserver(() => {
    if (!root.querySelector(usable)) return
    watcher.disconnect()
    clearTimeout(timer)
    requestAnimationFrame(() => splash.remove())
  })
  watcher.observe(root, { childList: true, subtree: true })
}

const splash = document.getElementById('quenzo-launch')
const root = document.getElementById('root')

if (!isAndroid()) {
  splash?.remove()
} else if (splash && root) {
  showSplash(splash, root)
  startSession()
}
