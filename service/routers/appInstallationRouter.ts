import { procedure, router } from '../rpc.ts'

/** An available update of an installed App. */
interface PendingUpdate {
  installationId: string
  releaseId: string
}

export const appInstallationRouter = router({
  /** Checks for App updates. Apps can't be installed yet. */
  syncUpdates: procedure.mutation((): PendingUpdate[] => []),
})
