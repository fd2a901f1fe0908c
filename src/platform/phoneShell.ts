/** The bridge through which the phone applications offer their native plugins to the page. */
interface PhoneShell {
  platform: 'android' | 'ios'
  call(plugin: string, method: string, argument: object): Promise<unknown>
}

declare global {
  interface Window {
    quenzoPhone?: PhoneShell
  }
}

export const phonePlatform = () => (typeof window === 'undefined' ? undefined : window.quenzoPhone?.platform)

export const isAndroid = () => phonePlatform() === 'android'

/** Calls a native plugin. Rejects outside the phone applications. */
export async function callPlugin<Answer>(
  plugin: string,
  method: string,
  argument: object = {},
): Promise<Answer> {
  if (!window.quenzoPhone) throw new Error(`${plugin} needs the phone application`)
  return (await window.quenzoPhone.call(plugin, method, argument)) as Answer
}
