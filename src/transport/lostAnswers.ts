import { type Operation, TRPCClientError } from '@trpc/client'
import type { AppRouter } from '../../service/router.ts'
import { isObject } from '../contracts/isObject.ts'
import { LostAnswer } from './serviceFetch.ts'

/** Milliseconds. A phone that was asleep learns of the loss hours later, and would undo what was done elsewhere since. */
const longestLoss = 60_000

/** Whether the connection was cut, though the service may have done the work. */
export const isLost = (error: unknown) =>
  error instanceof TRPCClientError &&
  error.cause instanceof LostAnswer &&
  Date.now() - error.cause.sentAt < longestLoss

/** For a change that depends on what the service has: runs it once more, from the reading on, if an answer was lost. */
export const againIfLost = <Result>(task: () => Promise<Result>): Promise<Result> =>
  task().catch((error) => {
    if (!isLost(error)) throw error
    return task()
  })

type Routers = AppRouter['_def']['record']
type Procedure = { [Name in keyof Routers]: `${Name}.${keyof Routers[Name] & string}` }[keyof Routers]

/**
 * Changes that are not sent again by themselves. All others may run twice, and new ones should: what they create gets its id
 * from the client.
 */
const sentOnce: readonly string[] = [
  // Each call costs the answer of a model.
  'ai.writing',
  'ai.autoTag',
  'ai.autoEmoji',
  'aiRecipe.generate',
  'conversation.followups',
  'noteIndex.reindex',
  'tag.suggestEmoji',
  // It would be there twice.
  'agentRun.createConversation',
  'agentToken.create',
  'attachment.duplicate',
  // It would take along what has come since.
  'attachment.emptyTrash',
  'note.emptyTrash',
  // The second would be refused, as if the first had failed.
  'account.delete',
  'account.setPassword',
  'agentRun.start',
  'appInstallation.restoreEntity',
  'companion.adopt',
  'desktopDevice.deviceTicket',
  'desktopDevice.register',
  'import.cancel',
  'import.confirm',
  'import.deleteImportedData',
  'import.recheck',
  'import.retry',
  'import.retryScan',
  'workspace.saveUser',
] satisfies Procedure[]

/** A text that was written meanwhile, in another window, would be gone. */
const replacesText = (input: unknown) =>
  isObject(input) && 'baseVersion' in input && input.content !== undefined

/** Whether to send a call once more by itself. People would be told that it has failed, and do again what is done. */
export const isSentAgain = ({ type, path, input }: Operation, error: unknown) =>
  type === 'mutation' && isLost(error) && !sentOnce.includes(path) && !replacesText(input)
