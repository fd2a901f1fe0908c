import { type DialogOptions, DialogStore } from '../stores/DialogStore.ts'
import { RootStore } from '../stores/RootStore.ts'

/** Opens a dialog that only its own buttons close: its content can't be shown again. */
export const showSecret = (options: DialogOptions) =>
  DialogStore.show({
    ...options,
    preventClose: true,
    isDismissable: false,
    // The store would keep it, and the next dialog couldn't be dismissed.
    onClose: () => RootStore.Get(DialogStore).setData({ preventClose: false }),
  })
