import { useEffect } from 'react'
import { AppProvider } from '../../startup/stores/AppProvider.tsx'
import { RootStore } from '../../startup/stores/RootStore.ts'
import { ToastPlugin } from '../../startup/stores/Toast.ts'
import { ThemeProvider } from '../controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../controls/UiKitProvider.tsx'
import { HomePage } from './HomePage.tsx'

/** The application as a signed-in user sees it. */
export default function AppRoot() {
  useEffect(() => {
    RootStore.Get(ToastPlugin)
  }, [])
  return (
    <UiKitProvider>
      <ThemeProvider defaultTheme="dark">
        <AppProvider />
        <HomePage />
      </ThemeProvider>
    </UiKitProvider>
  )
}
