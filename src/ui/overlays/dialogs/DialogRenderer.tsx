import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { idleTime } from '../../../platform/idleTime.ts'
import { DialogStore } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { onDemand } from '../../onDemand.tsx'
import type { DialogProps } from './Dialog.tsx'

const Dialog = onDemand(async () => (await import('./Dialog.tsx')).Dialog)

/** Renders the dialog of a store. Its code loads when the browser is idle, or with the first dialog. */
export const DialogRenderer = observer(function DialogRenderer({ store, level }: DialogProps) {
  const [isNeeded, setNeeded] = useState(false)
  if (store.isOpen && !isNeeded) setNeeded(true)
  useEffect(() => {
    idleTime()
      .then(Dialog.preload)
      .then(
        () => setNeeded(true),
        () => {
          // Offline: it loads with the first dialog.
        },
      )
  }, [])
  return isNeeded && <Dialog store={store} level={level} />
})

/** Renders the main dialog. Mounted once by the application. */
export const DialogHost = () => <DialogRenderer store={RootStore.Get(DialogStore)} level="primary" />
