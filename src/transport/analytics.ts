/** Analytics hooks. No provider is connected: no data leaves the device. */

export function identifyUser(_userId: string, _details: { email?: string }) {}

export function resetIdentity() {}

export function trackEvent(_name: string, _properties: Record<string, unknown> = {}) {}

/** The URL of a session recording, for problem reports. Nothing is recorded. */
export const getReplayUrl = (): string | undefined => undefined
