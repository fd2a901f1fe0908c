import { RootStore } from '../../../stores/RootStore.ts'
import { StandaloneToasts } from '../../../stores/toasts/StandaloneToasts.tsx'
import { DialogHost, DialogRenderer } from '../../../ui/overlays/dialogs/DialogRenderer.tsx'
import { DialogStandaloneStore } from '../../../ui/overlays/dialogs/DialogStandaloneStore.tsx'

/** Hosts for the toasts and dialogs of the owner's tools. Readers don't load them. */
export const OwnerStage = () => (
  <>
    <StandaloneToasts />
    <DialogHost />
    <DialogRenderer store={RootStore.Get(DialogStandaloneStore)} level="nested" />
  </>
)
