import { procedure, router } from '../rpc.ts'

/** An update that the service has found for an installed App. */
interface PendingUpdate {
  installationId: string
  releaseId: string
}

export const appInstallationRouter = router({
  /** Looks for updates of the user's Apps. Nobody can install one here yet. */
  syncUpdates: procedure.mutation((): PendingUpdate[] => []),
})
