import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { AppProvider } from '../../startup/stores/AppProvider.tsx'
import { RootStore } from '../../startup/stores/RootStore.ts'
import { ToastPlugin } from '../../startup/stores/Toast.ts'
import { ThemeProvider } from '../controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../controls/UiKitProvider.tsx'
import { FeatureFlagsProvider } from '../header/featureFlags/FeatureFlagsProvider.tsx'
import { Layout } from '../layout/Layout.tsx'
import { NativeBackHandler } from '../overlays/back/NativeBackHandler.tsx'
import { DialogHost } from '../overlays/dialogs/DialogHost.tsx'
import { AppRoutes } from './AppRoutes.tsx'
import { PageRouter } from './PageRouter.tsx'
import { windowMode } from './windowMode.ts'

/** The application belongs into the main window: the small ones of the desktop have pages of their own. */
function WindowContents() {
  const { pathname } = useLocation()
  return (
    windowMode(pathname) === 'main' && (
      <FeatureFlagsProvider>
        <Layout>
          <AppRoutes />
        </Layout>
      </FeatureFlagsProvider>
    )
  )
}

/** The application as a signed-in user sees it. */
export default function AppRoot() {
  useEffect(() => {
    RootStore.Get(ToastPlugin)
  }, [])
  return (
    <PageRouter>
      <NativeBackHandler />
      <UiKitProvider>
        <ThemeProvider defaultTheme="dark">
          <AppProvider />
          <DialogHost />
          <WindowContents />
        </ThemeProvider>
      </UiKitProvider>
    </PageRouter>
  )
}
