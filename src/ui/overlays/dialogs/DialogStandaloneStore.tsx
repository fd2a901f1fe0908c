import { type DialogOptions, DialogState } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { event } from '../../../transport/event.ts'
import { aboveDialogs } from '../../controls/back/OverlayBackManager.ts'
import { OverlayDepth } from '../../controls/back/useOverlayBack.tsx'
import { DialogRenderer } from './DialogRenderer.tsx'

/** The dialog above the main one, for confirmations and small forms. */
export class DialogStandaloneStore extends DialogState {
  readonly sid = 'DialogStandaloneStore'
  readonly provider = () => (
    <OverlayDepth by={aboveDialogs}>
      <DialogRenderer store={this} level="nested" />
    </OverlayDepth>
  )
  protected readonly alsoResetOnClose = { mobileFluidSheet: false }

  /** A recording or drawing stores itself when it closes, before the page leaves for the sign-in. */
  init() {
    event.on('user:signout', () => this.close())
  }

  /** Also a question that somebody waits for: pasted files would be lost with it. */
  protected override isKept() {
    return super.isKept() || this.onClose !== undefined
  }

  static show(options: DialogOptions) {
    return RootStore.Get(DialogStandaloneStore).show(options)
  }

  static close() {
    RootStore.Get(DialogStandaloneStore).close()
  }
}
