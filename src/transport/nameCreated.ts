import type { TRPCLink } from '@trpc/client'
import type { AppRouter } from '../../service/router.ts'
import { randomUuid } from '../platform/randomUuid.ts'

const creating = new Set([
  'note.create',
  'comment.createThread',
  'comment.createMessage',
  'blog.comments.create',
  'resourceFolder.create',
])

/**
 * Gives what people create its id. The browser itself repeats a request whose connection was cut, and without an id the
 * service would store the same note once more each time.
 */
export const nameCreated: TRPCLink<AppRouter> =
  () =>
  ({ op, next }) =>
    next(creating.has(op.path) ? { ...op, input: { id: randomUuid(), ...Object(op.input) } } : op)
