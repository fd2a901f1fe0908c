import { isPageServed } from '../platform/isPageServed.ts'
import { sleep } from '../platform/sleep.ts'
import { reportMissingCode } from './onDemand.tsx'

/** Event fired when a screen's code fails to load. A listener that reloads the page cancels it. */
export const screenCodeFailed = 'quenzo:screen-code-failed'

/**
 * Loads code that a screen can't render without. Only such a failure may reload the page: for a missing font or icon
 * people would lose what they are typing. Never settles during a reload, or the error screen would flash.
 */
export async function loadScreenCode<Code>(load: () => Promise<Code>): Promise<Code> {
  try {
    return await load()
  } catch (error) {
    const isReloading =
      (await isPageServed()) && !window.dispatchEvent(new Event(screenCodeFailed, { cancelable: true }))
    if (isReloading) {
      await sleep(5000)
      // Still here: people have declined to leave unsaved words, which the error screen would take away.
      reportMissingCode()
      return new Promise(() => {})
    }
    throw error
  }
}
