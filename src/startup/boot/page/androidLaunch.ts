import { callPlugin, phonePlatform } from '../../../platform/phoneShell.ts'
import { isSignOutDue } from '../../transport/dueSignOut.ts'
import { pageApiOrigin } from './pageApiOrigin.ts'

const patience = 20_000
const usable = 'button, input, main, nav, [role="alert"]'

const signedOut = () => new Response('null', { headers: { 'Content-Type': 'application/json' } })

/** Asks the phone for its session while the code still loads. */
function startSession() {
  const presence = callPlugin<{ hasSession?: boolean }>('QuenzoAuth', 'hasSession', {
    apiURL: pageApiOrigin(),
  })
    .then((answer) => answer.hasSession)
    .catch(() => undefined)
  window.__quenzoNativeSessionPresence = presence
  // The cookie of a user who signed out without connection would still open their account.
  if (isSignOutDue()) return
  window.__quenzoStartupSession = presence.then((present) =>
    present === false
      ? signedOut()
      : fetch(`${pageApiOrigin()}/api/auth/get-session`, { credentials: 'include' }),
  )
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

if (phonePlatform() !== 'android') {
  splash?.remove()
} else if (splash && root) {
  showSplash(splash, root)
  startSession()
}
