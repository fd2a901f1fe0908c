import { whenNobodyWrites } from '../platform/isWriting.ts'
import { type DialogOptions, DialogStore } from '../stores/DialogStore.ts'
import { RootStore } from '../stores/RootStore.ts'

/**
 * Opens a dialog that only its own buttons close: its content can't be shown again. A secret that arrives late waits while
 * people write, and until they have closed the dialog that they have opened since.
 */
export async function showSecret(options: DialogOptions) {
  const dialog = RootStore.Get(DialogStore)
  await whenNobodyWrites()
  await dialog.showNext({
    ...options,
    preventClose: true,
    isDismissable: false,
    // The store would keep it, and the next dialog couldn't be dismissed.
    onClose: () => dialog.setData({ preventClose: false }),
  })
}
