import type { Browser } from '@playwright/test'

/** The part of one processor that the browser takes in this time, in percent. */
export async function processorShare(browser: Browser, seconds: number) {
  const devtools = await browser.newBrowserCDPSession()
  const read = async () => {
    const { processInfo } = await devtools.send('SystemInfo.getProcessInfo')
    return processInfo.reduce((sum, { cpuTime }) => sum + cpuTime, 0)
  }
  const before = await read()
  await new Promise((resolve) => setTimeout(resolve, seconds * 1000))
  const share = ((await read()) - before) / seconds
  await devtools.detach()
  return 100 * share
}
