/** Milliseconds by which the device's clock is ahead of the service's, as far as answers have told. */
let ahead = 0

export function compareClocks({ headers }: Response) {
  const difference = Date.now() - Date.parse(headers.get('date') ?? '')
  // Answers name whole seconds, and take a while: only a clock that is plainly wrong counts.
  ahead = Math.abs(difference) > 60_000 ? difference : 0
}

export const toServiceTime = (deviceTime: string | Date) => new Date(new Date(deviceTime).getTime() - ahead)

/** Takes and returns milliseconds since 1970. */
export const toDeviceTime = (serviceTime: number) => serviceTime + ahead
