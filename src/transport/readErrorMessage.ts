/** Throws the service's error message, or the fallback if the response has none. */
export async function readErrorMessage(response: Response, fallback: string): Promise<never> {
  const body: { message?: unknown } | null = await response.json().catch(() => null)
  const message = body?.message
  throw new Error(typeof message === 'string' && message ? message : fallback)
}
