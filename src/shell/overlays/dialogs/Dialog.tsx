import { observer } from 'mobx-react-lite'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import type { DialogRendererProps } from './DialogRenderer.tsx'
import { ModalDialog } from './ModalDialog.tsx'
import { SheetDialog } from './SheetDialog.tsx'

/** A store's dialog as a sheet where a phone's screen and the store want it so, else as a modal. */
export const Dialog = observer(function Dialog({ store, level }: DialogRendererProps) {
  const isSheet = !useMediaQuery(wideScreen) && store.mobileFluidSheet === true
  return (
    <>
      <SheetDialog store={store} isOpen={store.isOpen && isSheet} />
      <ModalDialog store={store} isOpen={store.isOpen && !isSheet} level={level} />
    </>
  )
})
