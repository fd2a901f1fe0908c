import { keepTrying } from '../../platform/keepTrying.ts'
import { handleUnauthorized } from '../../stores/user/handleUnauthorized.ts'

/** Repeats an attempt to connect until it succeeds. If the session has ended, the sign-in screen opens instead. */
export const keepConnecting = (connect: () => Promise<void>) =>
  keepTrying(() =>
    connect().catch((error) => {
      if (!handleUnauthorized(error)) throw error
    }),
  )
