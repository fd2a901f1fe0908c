import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import type { DialogRendererProps } from './DialogRenderer.tsx'
import { ModalDialog } from './ModalDialog.tsx'
import { SheetDialog } from './SheetDialog.tsx'

const closed = { isOpen: false, isSheet: false }

/** A store's dialog as a sheet where a phone's screen and the store want it so, else as a modal. */
export const Dialog = observer(function Dialog({ store, level }: DialogRendererProps) {
  // The first dialog brings this component with it. One that were open from the start would not move in.
  const [isMounted, setMounted] = useState(false)
  useEffect(() => setMounted(true), [])
  const isOpen = isMounted && store.isOpen

  // Chosen once: turning the phone must not take away what was written in the dialog.
  const wantsSheet = !useMediaQuery(wideScreen) && store.mobileFluidSheet === true
  const [shown, setShown] = useState(closed)
  if (isOpen !== shown.isOpen) setShown(isOpen ? { isOpen, isSheet: wantsSheet } : closed)

  return (
    <>
      <SheetDialog store={store} isOpen={shown.isOpen && shown.isSheet} />
      <ModalDialog store={store} isOpen={shown.isOpen && !shown.isSheet} level={level} />
    </>
  )
})
