import type { SecretSharePayload } from '../../contracts/publishing/secretShare.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'

export type RevealError = 'gone' | 'failed'

/** Uses up one view. Never rejects. */
export async function revealSecret(token: string): Promise<SecretSharePayload | RevealError> {
  try {
    const response = await fetch(apiUrl('/api/secret-share/reveal'), {
      method: 'POST',
      headers: { Accept: 'application/json', 'Content-Type': 'application/json' },
      body: JSON.stringify({ token }),
      cache: 'no-store',
    })
    if (response.status === 404 || response.status === 410) return 'gone'
    if (!response.ok) return 'failed'
    const { payload }: { payload?: SecretSharePayload } = await response.json()
    return payload ?? 'failed'
  } catch {
    return 'failed'
  }
}
