import type { SecretSharePayload } from '../../contracts/publishing/secretShare.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'

/** After `failed`, ask again with the same id: the view may be taken, and the service takes no other one for it. */
export type RevealError = 'gone' | 'failed'

/** Uses up one view. Never rejects. */
export async function revealSecret(token: string, viewId: string): Promise<SecretSharePayload | RevealError> {
  try {
    const response = await fetch(apiUrl('/api/secret-share/reveal'), {
      method: 'POST',
      headers: { Accept: 'application/json', 'Content-Type': 'application/json' },
      body: JSON.stringify({ token, viewId }),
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
