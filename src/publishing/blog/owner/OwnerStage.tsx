import { StandaloneToasts } from '../../../stores/toasts/StandaloneToasts.tsx'
import { DialogHost } from '../../../ui/overlays/dialogs/DialogRenderer.tsx'

/** Hosts for the toasts and dialogs of the owner's tools. Readers don't load them. */
export const OwnerStage = () => (
  <>
    <StandaloneToasts />
    <DialogHost />
  </>
)
