import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { useInitApp } from '../../stores/frame/useInitApp.ts'
import { useUserStore } from '../../stores/user/useUserStore.ts'
import { Frame } from './Frame.tsx'
import { isBare } from './isBare.ts'

/** Puts the frame around the pages that stand in one. */
export function Layout({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  useInitApp()
  useUserStore()
  return isBare(pathname) ? children : <Frame>{children}</Frame>
}
