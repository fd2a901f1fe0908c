import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { idleTime } from '../../../platform/idleTime.ts'
import type { DialogOptions } from '../../../stores/DialogStore.ts'
import { onDemand } from '../../controls/onDemand.tsx'
import type { DialogLevel } from './dialogLevels.ts'

export interface DialogSource extends DialogOptions {
  isOpen: boolean
  close: () => void
}

export interface DialogRendererProps {
  store: DialogSource
  level: DialogLevel
}

const Dialog = onDemand(async () => (await import('./Dialog.tsx')).Dialog)

/** Shows the dialog that a store describes. Its code comes when there is time, or with the first dialog. */
export const DialogRenderer = observer(function DialogRenderer({ store, level }: DialogRendererProps) {
  const [isWanted, setWanted] = useState(false)
  if (store.isOpen && !isWanted) setWanted(true)
  useEffect(() => {
    // Without connection it stays at that, until a dialog is needed.
    idleTime()
      .then(Dialog.preload)
      .then(
        () => setWanted(true),
        () => {},
      )
  }, [])
  return isWanted && <Dialog store={store} level={level} />
})
