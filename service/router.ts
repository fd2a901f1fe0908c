import { accountRouter } from './routers/accountRouter.ts'
import { configRouter } from './routers/configRouter.ts'
import { router } from './rpc.ts'

/** Every procedure that the client may call. The client's types come from here. */
export const appRouter = router({
  account: accountRouter,
  config: configRouter,
})

export type AppRouter = typeof appRouter
