import { isAndroid } from '../../platform/phoneShell.ts'
import { probeNativeSession } from '../../transport/session/nativeSession.ts'
import { requestSession } from '../../transport/session/requestSession.ts'
import { isSignOutPending } from '../../transport/session/signOutMark.ts'

const retryDelay = 20_000
const interactive = 'button, input, main, nav, [role="alert"]'

/** Requests the session while the code is still loading. */
function startSession() {
  window.__quenzoNativeSessionPresence = probeNativeSession()
  // The cookie of a user who signed out offline is still valid.
  if (isSignOutPending()) return
  window.__quenzoStartupSession = requestSession(fetch)
  // The consumer handles the rejection; this avoids an "unhandled rejection" if there is none.
  window.__quenzoStartupSession.catch(() => {})
}

/** Covers the page until it is interactive, and offers a reload if that takes long. */
function showSplash(splash: HTMLElement, root: HTMLElement) {
  const retry = document.getElementById('quenzo-launch-retry')
  retry?.addEventListener('click', () => location.reload())
  const timer = setTimeout(() => retry?.removeAttribute('hidden'), retryDelay)
  splash.hidden = false
  const observer = new MutationObserver(() => {
    if (!root.querySelector(interactive)) return
    observer.disconnect()
    clearTimeout(timer)
    requestAnimationFrame(() => splash.remove())
  })
  observer.observe(root, { childList: true, subtree: true })
}

const splash = document.getElementById('quenzo-launch')
const root = document.getElementById('root')

if (!isAndroid()) {
  splash?.remove()
} else if (splash && root) {
  showSplash(splash, root)
  startSession()
}
