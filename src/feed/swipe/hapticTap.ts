/** A short vibration, where the device offers one. */
export const hapticTap = () => void navigator.vibrate?.(10)
