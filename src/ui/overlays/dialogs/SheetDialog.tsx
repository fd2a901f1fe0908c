import { observer } from 'mobx-react-lite'
import { MobileFluidSheet } from '../sheet/MobileFluidSheet.tsx'
import { DialogContent } from './DialogContent.tsx'
import type { DialogSource } from './DialogRenderer.tsx'
import { useShownDialog } from './useShownDialog.ts'

interface SheetDialogProps {
  store: DialogSource
  isOpen: boolean
}

export const SheetDialog = observer(function SheetDialog({ store, isOpen }: SheetDialogProps) {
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
