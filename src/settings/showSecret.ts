import { whenNobodyWrites } from '../platform/isWriting.ts'
import { type DialogOptions, DialogStore } from '../stores/DialogStore.ts'
import { RootStore } from '../stores/RootStore.ts'

/**
 * Opens a dialog that only its own buttons close: its content can't be shown again. A secret that arrives late waits while
 * people write, and until they have closed the dialog that they have opened since.
 */
export async function showSecret(options: DialogOptions) {
  await whenNobodyWrites()
  await RootStore.Get(DialogStore).showNext({ ...options, preventClose: true, isDismissable: false })
}
