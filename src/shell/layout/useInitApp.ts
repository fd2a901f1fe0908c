import { useEffect, useLayoutEffect } from 'react'
import { useLocation } from 'react-router'
import { pageAt } from '../../screens/pages.tsx'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { installKeyboardInset } from '../../stores/frame/keyboardInset.ts'
import { itemOfPath } from '../../stores/frame/navigationItems.ts'
import { RootStore } from '../../stores/RootStore.ts'

RootStore.Get(BaseStore).hasScreen = ({ href }) => pageAt(href) !== undefined

/** Keeps the frame in sync with address, language and keyboard. Mounted once, by the main layout. */
export function useInitApp() {
  const { pathname } = useLocation()
  useEffect(installKeyboardInset, [])

  // A layout effect, so that the title does not change after the paint.
  useLayoutEffect(() => {
    const base = RootStore.Get(BaseStore)
    base.currentRouter = itemOfPath(pathname, base.routerList, base.currentRouter)
    base.currentTitle = pageAt(pathname)?.title ?? base.currentRouter?.title ?? ''
  }, [pathname])
}
