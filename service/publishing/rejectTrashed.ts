import { TRPCError } from '@trpc/server'

/** Another device may have deleted it. Readers of a new link would find nothing, and restoring it ends the link. */
export function rejectTrashed(kind: 'note' | 'file', { trashed }: { trashed: boolean | 0 | 1 }) {
  if (trashed) throw new TRPCError({ code: 'CONFLICT', message: `This ${kind} is in the recycle bin.` })
}
