/** Where the client tells what people use. Nothing listens: no data leaves the device. */

export function identifyUser(_userId: string, _details: { email?: string }) {}

export function resetIdentity() {}

export function trackEvent(_name: string, _properties: Record<string, unknown> = {}) {}

/** The address of a recorded session, for problem reports. None is recorded. */
export const getReplayUrl = (): string | undefined => undefined
