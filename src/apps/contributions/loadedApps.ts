import { forgetRuntimeMetadata } from '../release/loadRuntimeMetadata.ts'

/** Finished and running prefetches. */
const remembered = new Map<string, Promise<unknown>>()
const mostRemembered = 64

export const rememberedView = (key: string) => remembered.get(key)

export function rememberAppView(key: string, preparation: Promise<unknown>) {
  remembered.delete(key)
  remembered.set(key, preparation)
  for (const oldest of remembered.keys()) {
    if (remembered.size <= mostRemembered) break
    remembered.delete(oldest)
  }
  preparation.catch(() => {
    // Allows another attempt on the next hover.
    if (remembered.get(key) === preparation) remembered.delete(key)
  })
}

/** Call it after a change of the user's Apps, or loaded ones keep their old permissions. */
export function forgetLoadedApps() {
  forgetRuntimeMetadata()
  remembered.clear()
}
