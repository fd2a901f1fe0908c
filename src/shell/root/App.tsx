import { useEffect } from 'react'
import { BrowserRouter, useNavigate } from 'react-router'
import { HomePage } from '../../startup/boot/routePreload.ts'
import { AppProvider } from '../../startup/stores/AppProvider.tsx'
import { useInitApp } from '../../startup/stores/frame/useInitApp.ts'
import { RootStore } from '../../startup/stores/RootStore.ts'
import { ToastPlugin } from '../../startup/stores/Toast.ts'
import { useUserStore } from '../../startup/stores/user/useUserStore.ts'
import { registerNavigate } from '../../startup/transport/navigate.ts'
import { ThemeProvider } from '../controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../controls/UiKitProvider.tsx'
import { DialogHost } from '../overlays/dialogs/DialogHost.tsx'

/** What the stores do for as long as somebody is signed in. */
function Stores() {
  const navigate = useNavigate()
  useEffect(() => registerNavigate(navigate), [navigate])
  useInitApp()
  useUserStore()
  return <AppProvider />
}

/** The application as a signed-in user sees it. */
export default function AppRoot() {
  useEffect(() => {
    RootStore.Get(ToastPlugin)
  }, [])
  return (
    <BrowserRouter>
      <UiKitProvider>
        <ThemeProvider defaultTheme="dark">
          <Stores />
          <DialogHost />
          <HomePage />
        </ThemeProvider>
      </UiKitProvider>
    </BrowserRouter>
  )
}
