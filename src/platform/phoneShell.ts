/** The bridge through which the phone applications expose their native plugins. */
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

/** Reports the height of the on-screen keyboard, in pixels, before it moves. Returns a cleanup function. */
export function watchPhoneKeyboard(onChange: (height: number) => void) {
  const open = (event: Event) => onChange(keyboardHeight(event))
  const close = () => onChange(0)
  window.addEventListener('keyboardWillShow', open)
  window.addEventListener('keyboardWillHide', close)
  window.addEventListener('keyboardDidHide', close)
  return () => {
    window.removeEventListener('keyboardWillShow', open)
    window.removeEventListener('keyboardWillHide', close)
    window.removeEventListener('keyboardDidHide', close)
  }
}

function keyboardHeight(event: Event): number {
  const source = event instanceof CustomEvent && event.detail ? event.detail : event
  return Math.max(0, Number(source.keyboardHeight) || 0)
}
