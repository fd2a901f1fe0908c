import { TRPCError } from '@trpc/server'

/** A decoded cursor: the last note, and when the first page was loaded. */
interface ListPosition {
  since: number
  pinned: boolean
  time: number
  id: string
}

export const writeCursor = ({ since, pinned, time, id }: ListPosition): string =>
  [since, pinned ? 'pinned' : 'other', time, id].join('_')

export function readCursor(cursor: string): ListPosition {
  const [, since, group, time, id] = /^(\d+)_(pinned|other)_(-?\d+)_(.+)$/.exec(cursor) ?? []
  if (!id) throw new TRPCError({ code: 'BAD_REQUEST', message: 'Load the list again from its beginning.' })
  return { since: Number(since), pinned: group === 'pinned', time: Number(time), id }
}
