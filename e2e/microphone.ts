import { chromiumLaunch } from '../tools/chromium.ts'

const launchWith = (...more: string[]) => {
  const { args, ...launch } = chromiumLaunch()
  return { ...launch, args: [...args, '--use-fake-device-for-media-stream', ...more] }
}

/** A simulated microphone, which beeps once a second. The browser doesn't ask before it is used. */
export const withMicrophone = launchWith('--use-fake-ui-for-media-stream')

/** As when somebody says no to the browser's question. */
export const withRefusedMicrophone = launchWith('--use-fake-ui-for-media-stream=deny')
