/** Characters per millisecond over the slowest connection that is still waited for. */
const slowest = 10

/** The most milliseconds that a request may take to be sent. */
export const sendingTime = (body: unknown) =>
  typeof body === 'string' ? Math.round(body.length / slowest) : 0
