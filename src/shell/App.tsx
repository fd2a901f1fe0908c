import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { CompanionProvider } from '../companion/CompanionProvider.tsx'
import { windowMode } from '../platform/windowMode.ts'
import { pageAt } from '../screens/pages.tsx'
import { AppProvider } from '../stores/AppProvider.tsx'
import { FeatureFlagsProvider } from '../stores/featureFlags/FeatureFlagsProvider.tsx'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { NativeBackHandler } from '../ui/controls/back/NativeBackHandler.tsx'
import { ThemeProvider } from '../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../ui/controls/UiKitProvider.tsx'
import { DialogHost } from '../ui/overlays/dialogs/DialogRenderer.tsx'
import { screenOnDemand } from '../ui/screenOnDemand.tsx'
import { AppRoutes } from './AppRoutes.tsx'
import { WidgetsAboveDialogs } from './layout/DeferredGlobalWidgets.tsx'
import { Layout } from './layout/Layout.tsx'
import { PageBelowSettings } from './PageBelowSettings.tsx'
import { PageRouter } from './PageRouter.tsx'

const DesktopAppWindow = screenOnDemand(async () => (await import('./DesktopAppWindow.tsx')).DesktopAppWindow)
const DesktopCompanion = screenOnDemand(async () => (await import('./DesktopCompanion.tsx')).DesktopCompanion)

/** Secondary windows of the desktop shell get none of the main window's chrome. */
function WindowContents() {
  const { pathname } = useLocation()
  const page = pageAt(pathname)
  const mode = windowMode(pathname)
  if (mode === 'desktop-app-window') return <DesktopAppWindow />
  if (mode === 'desktop-companion') return <DesktopCompanion />
  return (
    mode === 'main' && (
      <FeatureFlagsProvider>
        <PageBelowSettings>
          <Layout>
            <AppRoutes />
          </Layout>
        </PageBelowSettings>
        {/* Beside the layout, which does not know when the settings are open above it. */}
        {!page?.isBare && <WidgetsAboveDialogs />}
        {page?.isAbovePage && <page.screen isInFrame />}
      </FeatureFlagsProvider>
    )
  )
}

/** Everything that a signed-in user sees. */
export default function AppRoot() {
  // Creates the store early: it also reports code and texts that failed to load.
  useEffect(() => void RootStore.Get(ToastPlugin), [])
  return (
    <PageRouter>
      <NativeBackHandler />
      <UiKitProvider>
        <ThemeProvider defaultTheme="dark">
          <AppProvider />
          <DialogHost />
          <CompanionProvider>
            <WindowContents />
          </CompanionProvider>
        </ThemeProvider>
      </UiKitProvider>
    </PageRouter>
  )
}
