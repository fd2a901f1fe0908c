import { StandaloneToasts } from '../../../stores/toasts/StandaloneToasts.tsx'
import { DialogHost } from '../../../ui/overlays/dialogs/DialogRenderer.tsx'

/** What the application mounts for its dialogs and messages, for the owner's tools on public pages. */
export const OwnerStage = () => (
  <>
    <StandaloneToasts />
    <DialogHost />
  </>
)
