import { sleep } from '../../platform/sleep.ts'

/** An App may save the last input until it has been idle for so many milliseconds. */
const idleTime = 1000

/** The same in all, on a slow connection. */
const mostTimeToStore = 30_000

export interface AppActivity {
  isBusy: () => boolean
  /** Whether the service can't be reached. */
  isCutOff: () => boolean
}

/** Resolves when an App has saved the last input. */
export async function whenIdle({ isBusy, isCutOff }: AppActivity) {
  let latestEnd = Date.now() + mostTimeToStore
  let idleSince = Date.now()
  while (Date.now() < Math.min(idleSince + idleTime, latestEnd)) {
    await sleep(100)
    // Until the service is back, an App can only wait.
    if (isCutOff()) latestEnd = Date.now() + mostTimeToStore
    if (isCutOff() || isBusy()) idleSince = Date.now()
  }
}
