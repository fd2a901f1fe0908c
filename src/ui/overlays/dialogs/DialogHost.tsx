import { DialogStore } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { DialogRenderer } from './DialogRenderer.tsx'

/** Shows the client's one dialog. The application mounts it once. */
export const DialogHost = () => <DialogRenderer store={RootStore.Get(DialogStore)} level="primary" />
