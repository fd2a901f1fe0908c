import { QueryClientProvider } from '@tanstack/react-query'
import { Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import '../ui/styles.css'
import { bootPath, isSignInPath } from '../platform/bootPath.ts'
import { desktopShell } from '../platform/desktopShell.ts'
import { tabStorage } from '../platform/deviceStorage.ts'
import { awaitFirstScreen } from '../platform/firstScreen.ts'
import { isAndroid, phonePlatform } from '../platform/phoneShell.ts'
import { preloadAppRoute } from '../screens/routePreload.ts'
import { loadUserSession } from '../session/loadUserSession.ts'
import { isNoteListPath } from '../stores/frame/noteListPaths.ts'
import { initTranslations } from '../texts/translations.ts'
import { ApiProvider, createApiClient } from '../transport/api.tsx'
import { probeNativeSession } from '../transport/nativeSession.ts'
import { askEarly } from '../transport/notes/earlyNotes.ts'
import { queryClient } from '../transport/queryClient.ts'
import { startSessionPreload } from '../transport/sessionPreload.ts'
import { onDemand } from '../ui/controls/onDemand.tsx'
import { installAssetLoadRecovery } from './assetLoadRecovery.ts'
import { startCjkFontLoader } from './cjkFontLoader.ts'
import { installConsoleCapture } from './consoleCapture.ts'
import { ErrorBoundary } from './ErrorBoundary.tsx'
import { registerEmojiWorker } from './emojiPictures.ts'
import { loadPublicBlogHome } from './publicBlog.ts'
import { parsePublicBlogPath } from './publicBlogPath.ts'
import { pickStandalonePage } from './standalonePage.tsx'

const texts = initTranslations()

function markPlatform() {
  const { dataset } = document.documentElement
  const desktop = desktopShell()
  if (desktop) dataset.desktopPlatform = desktop.platform
  const phone = phonePlatform()
  if (phone) dataset.nativePlatform = phone
}

const isReload = () =>
  performance.getEntriesByType('navigation').some((entry) => 'type' in entry && entry.type === 'reload')

markPlatform()
installAssetLoadRecovery({
  addEventListener: (type, listener) => window.addEventListener(type, listener),
  removeEventListener: (type, listener) => window.removeEventListener(type, listener),
  storage: tabStorage,
  reload: () => window.location.reload(),
  isReload,
  isOnline: () => navigator.onLine,
})
startCjkFontLoader()
installConsoleCapture()
registerEmojiWorker()

const bootClient = createApiClient()
const blogInput = parsePublicBlogPath(bootPath, window.location.search)
if (blogInput) loadPublicBlogHome(bootClient, blogInput).catch(() => {})

const standalonePage = pickStandalonePage()

const AuthGate = onDemand(async () => (await import('../session/AuthGate.tsx')).AuthGate)
const AppRoot = onDemand(async () => (await import('../shell/root/App.tsx')).default)
const loadAuthScreen = () => import('../session/AuthScreen.tsx')

/** Whoever shows what loads here hears of a failure. */
const loadEarly = (load: () => Promise<unknown>) => void load().catch(() => {})

/** Everything slow starts now, side by side, and only where the path will need it. */
async function startLoading() {
  if (standalonePage) return
  loadEarly(AuthGate.preload)
  if (isSignInPath(bootPath)) {
    loadEarly(loadAuthScreen)
    return
  }
  startSessionPreload()
  // A phone that holds no session will show the sign-in screen, not the application.
  if (isAndroid() && (await probeNativeSession()) === false) {
    loadEarly(loadAuthScreen)
    return
  }
  if (isNoteListPath(bootPath)) {
    awaitFirstScreen()
    askEarly(bootClient)
  }
  loadEarly(loadUserSession)
  loadEarly(AppRoot.preload)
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
          <Suspense>{standalonePage ?? gatedApplication}</Suspense>
        </ApiProvider>
      </QueryClientProvider>
    </ErrorBoundary>
  )
  // A screen that asks for its texts before they are here is held back longer than they take.
  void texts.finally(() => createRoot(root).render(tree))
}
