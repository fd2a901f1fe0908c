import { useEffect, useLayoutEffect } from 'react'
import { useLocation } from 'react-router'
import { translations } from '../../texts/translations.ts'
import { RootStore } from '../RootStore.ts'
import { setDateLanguage } from '../time/dateLocale.ts'
import { BaseStore } from './BaseStore.ts'
import { itemOfPath, pageTitle } from './currentItem.ts'
import { installKeyboardInset } from './keyboardInset.ts'

/** Keeps the frame in step with the address, the language and the keyboard. The main layout mounts it once. */
export function useInitApp() {
  const { pathname } = useLocation()
  useEffect(installKeyboardInset, [])

  useEffect(() => {
    void setDateLanguage(translations.resolvedLanguage)
  }, [])

  // Before the page is painted: its title must not follow it.
  useLayoutEffect(() => {
    const base = RootStore.Get(BaseStore)
    base.currentRouter = itemOfPath(pathname, base.routerList, base.currentRouter)
    base.currentTitle = pageTitle(pathname, base.currentRouter)
  }, [pathname])
}
