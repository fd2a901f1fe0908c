import type { TokenData } from '../contracts/tokenData.ts'
import { deviceStorage } from '../platform/deviceStorage.ts'
import { safeParse } from '../platform/safeParse.ts'

/** Who is signed in, for stores on which the user store itself stands. */
export const storedToken = (): Partial<TokenData> =>
  safeParse(deviceStorage.get('quenzoToken') ?? 'null') ?? {}
