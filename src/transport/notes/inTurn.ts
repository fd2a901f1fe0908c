import type { UseMutationOptions } from '@tanstack/react-query'
import { inQueue } from '../../platform/withLock.ts'

/**
 * Runs the requests for one note one after the other: a change that is built on an older text would undo the one that is
 * still on its way. Not across tabs, since a suspended tab would block the others.
 */
export const inTurn = <Answer>(noteId: string, request: () => Promise<Answer>): Promise<Answer> =>
  inQueue(`note ${noteId}`, request)

/** Mutation options whose request waits for the earlier changes of its note. The optimistic change does not wait. */
export function mutateInTurn<Answer, Failure, Input extends { id: string }, Context>(
  options: UseMutationOptions<Answer, Failure, Input, Context>,
): UseMutationOptions<Answer, Failure, Input, Context> {
  const { mutationFn } = options
  return {
    ...options,
    mutationFn: mutationFn && ((input, context) => inTurn(input.id, () => mutationFn(input, context))),
  }
}
