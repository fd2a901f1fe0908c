import { TRPCError } from '@trpc/server'

/** The last item of a page. The next page begins behind it, whatever has been added meanwhile. */
interface Position {
  time: number
  id: string
}

export const writeCursor = ({ time, id }: Position): string =>
  Buffer.from(JSON.stringify([time, id])).toString('base64url')

export function readCursor(cursor: string): Position {
  try {
    const [time, id] = JSON.parse(Buffer.from(cursor, 'base64url').toString())
    if (typeof time === 'number' && typeof id === 'string') return { time, id }
  } catch {
    // Reported below.
  }
  throw new TRPCError({ code: 'BAD_REQUEST', message: 'Load the list again from its beginning.' })
}
