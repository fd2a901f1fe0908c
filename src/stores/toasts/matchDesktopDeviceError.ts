type Translate = (key: string) => string

const notConfigured = 'desktop-device-not-configured'

/**
 * The translation key for a failure that says how the service is set up for desktop devices, if it is one.
 * Some callers have translated the message already.
 */
export function matchDesktopDeviceError(text: string, t: Translate): string | undefined {
  // A service without desktop devices names the procedure that it lacks.
  const isMissing = /\bprocedure\b.* on path "desktopDevice\./.test(text)
  return isMissing || text === t(notConfigured) ? notConfigured : undefined
}
