/** Raised when such code fails to load. Whoever cancels it is reloading the page. */
export const screenCodeFailed = 'quenzo:screen-code-failed'

/**
 * Loads code that a screen cannot do without. Only its failure may reload the page: for a lost font, icon or message
 * that would cost people what they are typing. Never settles while a reload is under way, or the error screen would
 * show until the new page has arrived.
 */
export async function loadScreenCode<Code>(load: () => Promise<Code>): Promise<Code> {
  try {
    return await load()
  } catch (error) {
    const isReloading = !window.dispatchEvent(new Event(screenCodeFailed, { cancelable: true }))
    if (isReloading) return new Promise(() => {})
    throw error
  }
}
