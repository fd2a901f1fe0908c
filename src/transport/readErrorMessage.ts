/** The service has answered, but not with what was asked for. */
export class RequestRefused extends Error {}

/** Throws the service's error message, or the fallback if the response has none. */
export async function readErrorMessage(response: Response, fallback: string): Promise<never> {
  const body: { message?: unknown } | null = await response.json().catch(() => null)
  const message = body?.message
  throw new RequestRefused(typeof message === 'string' && message ? message : fallback)
}
