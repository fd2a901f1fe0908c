import { useEffect } from 'react'
import { readyToReload } from '../../../platform/beforeReload.ts'
import { signInPath } from '../../../platform/bootPath.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { StandaloneToasts } from '../../../stores/toasts/StandaloneToasts.tsx'
import { handleUnauthorized } from '../../../stores/user/handleUnauthorized.ts'
import { event } from '../../../transport/event.ts'
import { onEndedSession } from '../../../transport/queryClient.ts'
import { DialogHost, DialogRenderer } from '../../../ui/overlays/dialogs/DialogRenderer.tsx'
import { DialogStandaloneStore } from '../../../ui/overlays/dialogs/DialogStandaloneStore.tsx'

// Only the application starts a whole session, which does the same.
onEndedSession(handleUnauthorized)

/** Hosts for the toasts and dialogs of the owner's tools. Readers don't load them. */
export function OwnerStage() {
  useEffect(() => {
    // Public pages have no sign-in screen, and each attempt to save would be refused.
    async function signInAgain() {
      await readyToReload()
      window.location.assign(signInPath(window.location.pathname))
    }
    event.on('user:signout', signInAgain)
    return () => event.off('user:signout', signInAgain)
  }, [])
  return (
    <>
      <StandaloneToasts />
      <DialogHost />
      <DialogRenderer store={RootStore.Get(DialogStandaloneStore)} level="nested" />
    </>
  )
}
