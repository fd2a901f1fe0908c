import { forgetRuntimeMetadata } from '../release/loadRuntimeMetadata.ts'

/** What has been loaded ahead, or is being loaded. */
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
    // The next time the pointer comes near is the next attempt.
    if (remembered.get(key) === preparation) remembered.delete(key)
  })
}

/** Call it when the user's Apps have changed: otherwise they go on with the permissions that they had before. */
export function forgetLoadedApps() {
  forgetRuntimeMetadata()
  remembered.clear()
}
