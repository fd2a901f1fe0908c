import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { MobileFluidSheet } from '../sheet/MobileFluidSheet.tsx'
import { DialogContent } from './DialogContent.tsx'
import type { DialogRendererProps, DialogSource } from './DialogRenderer.tsx'
import { ModalDialog } from './ModalDialog.tsx'
import { useShownDialog } from './useShownDialog.ts'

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

interface SheetDialogProps {
  store: DialogSource
  isOpen: boolean
}

const SheetDialog = observer(function SheetDialog({ store, isOpen }: SheetDialogProps) {
  const { title, content } = useShownDialog(isOpen, store)
  return (
    <MobileFluidSheet
      isOpen={isOpen}
      onOpenChange={() => store.close()}
      ariaLabel={typeof title === 'string' ? title : undefined}
      compactMaxRatio={0.72}
      dismissBlocked={store.preventClose}
      layer="nested"
      bodyClassName="px-4"
    >
      {title && <h2 className="mb-3 font-semibold text-lg">{title}</h2>}
      <DialogContent content={content} />
    </MobileFluidSheet>
  )
})
