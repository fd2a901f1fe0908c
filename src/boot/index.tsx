import { QueryClientProvider } from '@tanstack/react-query'
import { Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import '../ui/styles.css'
import { bootPath, isSignInPath } from '../platform/bootPath.ts'
import { installConsoleCapture } from '../platform/consoleCapture.ts'
import { desktopShell } from '../platform/desktopShell.ts'
import { tabStorage } from '../platform/deviceStorage.ts'
import { deferUntilFirstScreen } from '../platform/idleTime.ts'
import { ignoreStrayFiles } from '../platform/ignoreStrayFiles.ts'
import { keepTranslatable } from '../platform/keepTranslatable.ts'
import { keepUndoSteps } from '../platform/keepUndoSteps.ts'
import { isAndroid, phonePlatform } from '../platform/phoneShell.ts'
import { playOneSoundAtATime } from '../platform/sounds.ts'
import { pageAt, preloadAppRoute } from '../screens/pages.tsx'
import { isNoteListPath } from '../stores/frame/noteListPaths.ts'
import { isChinese } from '../texts/language.ts'
import { initTranslations } from '../texts/translations.ts'
import { ApiProvider, createApiClient } from '../transport/api.tsx'
import { prefetchNotes } from '../transport/notes/notePrefetch.ts'
import { loadPublicBlogHome } from '../transport/publicBlog.ts'
import { parsePublicBlogPath } from '../transport/publicBlogPath.ts'
import { queryClient } from '../transport/queryClient.ts'
import { probeNativeSession } from '../transport/session/nativeSession.ts'
import { startSessionPreload } from '../transport/session/sessionPreload.ts'
import { guardDoubleClicks } from '../ui/gestures/guardDoubleClicks.ts'
import { guardHeldKeys } from '../ui/gestures/guardHeldKeys.ts'
import { screenOnDemand } from '../ui/screenOnDemand.tsx'
import { installAssetLoadRecovery } from './assetLoadRecovery.ts'
import { ErrorBoundary } from './ErrorBoundary.tsx'

const texts = initTranslations()

function loadChineseFonts() {
  if (!isChinese(document.documentElement.lang)) return
  import('./cjkFontLoader.ts').then(
    ({ startCjkFontLoader }) => startCjkFontLoader(),
    () => {
      // Another font shows the same text.
    },
  )
}

function markPlatform() {
  const { dataset } = document.documentElement
  const desktop = desktopShell()
  if (desktop) dataset.desktopPlatform = desktop.platform
  const phone = phonePlatform()
  if (phone) dataset.nativePlatform = phone
}

const isReload = () =>
  performance.getEntriesByType('navigation').some((entry) => 'type' in entry && entry.type === 'reload')

/** Caches emoji pictures. Only the build has this worker. */
function registerEmojiWorker() {
  if (import.meta.env.DEV || !('serviceWorker' in navigator)) return
  navigator.serviceWorker.register('/fluent-emoji-cache-sw.js').catch(() => {})
}

keepTranslatable()
keepUndoSteps()
ignoreStrayFiles()
playOneSoundAtATime()
guardDoubleClicks()
guardHeldKeys()
markPlatform()
installAssetLoadRecovery({
  addEventListener: (type, listener) => window.addEventListener(type, listener),
  removeEventListener: (type, listener) => window.removeEventListener(type, listener),
  storage: tabStorage,
  reload: () => window.location.reload(),
  isReload,
  isOnline: () => navigator.onLine,
})
window.addEventListener('load', loadChineseFonts)
new MutationObserver(loadChineseFonts).observe(document.documentElement, { attributeFilter: ['lang'] })
installConsoleCapture()
registerEmojiWorker()

const bootClient = createApiClient()
const blogInput = parsePublicBlogPath(bootPath, window.location.search)
if (blogInput) loadPublicBlogHome(bootClient, blogInput).catch(() => {})

const page = pageAt(bootPath)
const standalonePage = page?.isStandalone && <page.screen />

const AuthGate = screenOnDemand(async () => (await import('../session/AuthGate.tsx')).AuthGate)
const AppRoot = screenOnDemand(async () => (await import('../shell/App.tsx')).default)
const loadAuthScreen = () => import('../session/AuthScreen.tsx')
const loadUserSession = () => import('../session/userSession.ts')

/** Errors are ignored here: they surface when the component renders. */
const preload = (load: () => Promise<unknown>) => void load().catch(() => {})

/** Starts all slow requests in parallel, as far as the current path needs them. */
async function startLoading() {
  if (page?.isStandalone) return preload(page.screen.preload)
  preload(AuthGate.preload)
  if (isSignInPath(bootPath)) {
    preload(loadAuthScreen)
    return
  }
  startSessionPreload()
  // Without a native session the sign-in screen opens, not the application.
  if (isAndroid() && (await probeNativeSession()) === false) {
    preload(loadAuthScreen)
    return
  }
  if (isNoteListPath(bootPath)) {
    deferUntilFirstScreen()
    prefetchNotes(bootClient)
  }
  preload(loadUserSession)
  preload(AppRoot.preload)
  void preloadAppRoute(bootPath)
}

void startLoading()

const gatedApplication = (
  <AuthGate>
    <AppRoot />
  </AuthGate>
)

const root = document.getElementById('root')
if (root) {
  const tree = (
    <ErrorBoundary>
      <QueryClientProvider client={queryClient}>
        <ApiProvider client={bootClient} queryClient={queryClient}>
          <Suspense>{standalonePage || gatedApplication}</Suspense>
        </ApiProvider>
      </QueryClientProvider>
    </ErrorBoundary>
  )
  // Rendering before the texts have loaded would suspend, which takes longer than waiting for them.
  void texts.finally(() => createRoot(root).render(tree))
}
