import { type DialogOptions, DialogStore } from '../stores/DialogStore.ts'
import { RootStore } from '../stores/RootStore.ts'

/** Opens a dialog that only its own buttons close, because nobody can see its content again. */
export const showSecret = (options: DialogOptions) =>
  DialogStore.show({
    ...options,
    preventClose: true,
    isDismissable: false,
    // The store keeps this for the next dialog, which nobody could dismiss then.
    onClose: () => RootStore.Get(DialogStore).setData({ preventClose: false }),
  })
