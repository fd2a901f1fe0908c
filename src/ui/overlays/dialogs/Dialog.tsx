import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import type { DialogState } from '../../../stores/DialogStore.ts'
import { MobileFluidSheet } from '../sheet/MobileFluidSheet.tsx'
import { DialogContent, useDialogSnapshot } from './DialogContent.tsx'
import { type DialogLevel, ModalDialog } from './ModalDialog.tsx'

export interface DialogProps {
  store: DialogState
  level: DialogLevel
}

const closed = { isOpen: false, isSheet: false }

/** A store's dialog: a bottom sheet on phones if the store asks for it, else a modal. */
export const Dialog = observer(function Dialog({ store, level }: DialogProps) {
  // Opens after mounting, or the first dialog would have no enter animation.
  const [isMounted, setMounted] = useState(false)
  useEffect(() => setMounted(true), [])
  const isOpen = isMounted && store.isOpen

  // Decided once on opening: rotating the phone must not remount the dialog and lose its input.
  const prefersSheet = !useMediaQuery(wideScreen) && store.mobileFluidSheet
  const [shown, setShown] = useState(closed)
  if (isOpen !== shown.isOpen) setShown(isOpen ? { isOpen, isSheet: prefersSheet } : closed)

  return (
    <>
      <SheetDialog store={store} isOpen={shown.isOpen && shown.isSheet} />
      <ModalDialog store={store} isOpen={shown.isOpen && !shown.isSheet} level={level} />
    </>
  )
})

interface SheetDialogProps {
  store: DialogState
  isOpen: boolean
}

const SheetDialog = observer(function SheetDialog({ store, isOpen }: SheetDialogProps) {
  const { title, content } = useDialogSnapshot(isOpen, store)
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
      <DialogContent content={content} store={store} />
    </MobileFluidSheet>
  )
})
