import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { pageAt } from '../../screens/pages.tsx'
import { useUserStore } from '../../stores/user/useUserStore.ts'
import { Frame } from './Frame.tsx'
import { useInitApp } from './useInitApp.ts'

export function Layout({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  useInitApp()
  useUserStore()
  return pageAt(pathname)?.isBare ? children : <Frame>{children}</Frame>
}
