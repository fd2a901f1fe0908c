import { type DialogOptions, DialogState } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { event } from '../../../transport/event.ts'
import { DialogRenderer } from './DialogRenderer.tsx'

/** The dialog above the main one, for confirmations and small forms. */
export class DialogStandaloneStore extends DialogState {
  readonly sid = 'DialogStandaloneStore'
  readonly provider = () => <DialogRenderer store={this} level="nested" />
  protected readonly alsoResetOnClose = { mobileFluidSheet: false, preventClose: false }

  /** The sign-in screen renders this store, too, where a dialog of the ended session would lie above the form. */
  init() {
    event.on('user:signout', () => this.close())
  }

  static show(options: DialogOptions) {
    return RootStore.Get(DialogStandaloneStore).show(options)
  }

  static close() {
    RootStore.Get(DialogStandaloneStore).close()
  }
}
