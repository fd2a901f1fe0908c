import { observer } from 'mobx-react-lite'
import { DialogStore } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { onDemand } from '../../onDemand.tsx'
import type { DialogProps } from './Dialog.tsx'

const Dialog = onDemand(async () => (await import('./Dialog.tsx')).Dialog)

/** For a question that must come without a connection, too. */
export const preloadDialog = () => void Dialog.preload().catch(() => {})

/** Renders the dialog of a store. */
export const DialogRenderer = observer(function DialogRenderer({ store, level }: DialogProps) {
  return <Dialog store={store} level={level} isOpen={store.isOpen} onOpenChange={() => store.close()} />
})

/** Renders the main dialog. Mounted once by the application. */
export const DialogHost = () => <DialogRenderer store={RootStore.Get(DialogStore)} level="primary" />
