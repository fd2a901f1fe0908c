import type { UseMutationOptions } from '@tanstack/react-query'
import { createUnloadSwitch } from '../../platform/askBeforeUnload.ts'
import { inQueue } from '../../platform/withLock.ts'

const askBeforeUnload = createUnloadSwitch()
let running = 0

/**
 * Runs the changes of one note one after the other: one that is built on an older text would undo the one that is still on
 * its way. Not across tabs, since a suspended tab would block the others. Closing the page would lose them, so the browser
 * asks meanwhile.
 */
export async function inTurn<Answer>(noteId: string, change: () => Promise<Answer>): Promise<Answer> {
  running += 1
  askBeforeUnload(true)
  try {
    return await afterChanges(noteId, change)
  } finally {
    running -= 1
    askBeforeUnload(running > 0)
  }
}

/** Reads a note once its earlier changes have arrived, or sends one that the device keeps until then. */
export const afterChanges = <Answer>(noteId: string, task: () => Promise<Answer>): Promise<Answer> =>
  inQueue(`note ${noteId}`, task)

/** Mutation options whose request waits for the earlier changes of its note. The optimistic change does not wait. */
export function mutateInTurn<Answer, Failure, Input extends { id?: string }, Context>(
  options: UseMutationOptions<Answer, Failure, Input, Context>,
): UseMutationOptions<Answer, Failure, Input, Context> {
  const { mutationFn } = options
  return {
    ...options,
    mutationFn: mutationFn && ((input, context) => inTurn(input.id ?? '', () => mutationFn(input, context))),
  }
}
