import { TRPCError } from '@trpc/server'
import type { MemberVisit } from '../Visit.ts'

/** Refuses what a page sends for its reader once somebody else has signed in beside it: they would act without knowing. */
export function assertReader({ userId }: MemberVisit, readerId = userId) {
  if (readerId !== userId) throw new TRPCError({ code: 'UNAUTHORIZED', message: 'Unauthorized' })
}
