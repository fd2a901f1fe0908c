import { callPlugin, phonePlatform } from '../../platform/phoneShell.ts'

/** A short pulse, where the device offers one. Pages on iPhones have none of their own. */
export function hapticTap() {
  if (phonePlatform() === 'ios') callPlugin('Haptics', 'impact', { style: 'LIGHT' }).catch(() => {})
  else navigator.vibrate?.(10)
}
