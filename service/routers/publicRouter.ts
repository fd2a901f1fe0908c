import { z } from 'zod'
import type { TrackMetadata } from '../../src/contracts/music/trackMetadata.ts'
import { findOwnFile } from '../files/findOwnFile.ts'
import { findSharedFile } from '../findSharedFile.ts'
import { isOwnRecording, readSong } from '../music/readSong.ts'
import { publicProcedure, router } from '../rpc.ts'

export const publicRouter = router({
  /** People who may listen to a song may know its title. */
  musicMetadata: publicProcedure
    .input(z.object({ filePath: z.string().max(2000) }))
    .query(async ({ ctx, input }): Promise<TrackMetadata> => {
      const address = URL.parse(input.filePath, 'http://service')
      if (!address) return {}
      const { database, userId } = ctx
      const reader = { database, tickets: ctx.sharing.tickets, isSignedIn: async () => userId !== undefined }
      const shared = await findSharedFile(reader, address)
      const file = shared ?? (userId && (await findOwnFile(database, userId, address.pathname)))
      if (!file) return {}
      const { hasCover, ...song } = await readSong(ctx, file)
      if (shared && isOwnRecording(song)) return {}
      if (!hasCover) return song
      address.searchParams.set('cover', 'true')
      return { ...song, coverUrl: address.pathname + address.search }
    }),
})
