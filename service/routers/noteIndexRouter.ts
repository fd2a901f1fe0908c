import { readIndexStatus, reindex } from '../ai/meaning/indexStatus.ts'
import { procedure, router } from '../rpc.ts'

export const noteIndexRouter = router({
  status: procedure.query(({ ctx }) => readIndexStatus(ctx)),
  reindex: procedure.mutation(async ({ ctx }) => ({ enqueued: await reindex(ctx) })),
})
