import { type ReactNode, startTransition, useEffect, useLayoutEffect, useState } from 'react'
import { UNSAFE_createBrowserHistory as createBrowserHistory, Router, useLocation } from 'react-router'
import { AppProvider } from '../../stores/AppProvider.tsx'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/Toast.ts'
import { NativeBackHandler } from '../../ui/controls/back/NativeBackHandler.tsx'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { DialogHost } from '../../ui/overlays/dialogs/DialogHost.tsx'
import { FeatureFlagsProvider } from '../header/featureFlags/FeatureFlagsProvider.tsx'
import { Layout } from '../layout/Layout.tsx'
import { AppRoutes } from './AppRoutes.tsx'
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

/**
 * Shows the page of the browser's address. The router's own component for this brings along 4 KB for pages that a
 * server has rendered, before the first note.
 */
function PageRouter({ children }: { children: ReactNode }) {
  const [history] = useState(() => createBrowserHistory({ v5Compat: true }))
  const [{ location, action }, setPlace] = useState({ location: history.location, action: history.action })
  useLayoutEffect(() => history.listen((place) => startTransition(() => setPlace(place))), [history])
  return (
    <Router location={location} navigationType={action} navigator={history}>
      {children}
    </Router>
  )
}
