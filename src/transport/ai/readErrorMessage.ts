/** Fails with what the service says about a refused request, or with the fallback when it says nothing. */
export async function readErrorMessage(response: Response, fallback: string): Promise<never> {
  const body: { message?: unknown } | null = await response.json().catch(() => null)
  const message = body?.message
  throw new Error(typeof message === 'string' && message ? message : fallback)
}
