import { DialogStore } from '../../../startup/stores/DialogStore.ts'
import { RootStore } from '../../../startup/stores/RootStore.ts'
import { DialogRenderer } from './DialogRenderer.tsx'

/** Shows the client's one dialog. The application mounts it once. */
export const DialogHost = () => <DialogRenderer store={RootStore.Get(DialogStore)} level="primary" />
