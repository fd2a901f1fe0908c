import { noteDrafts } from '../../../stores/unsent/noteDrafts.ts'
import { authClient } from '../../../transport/session/auth.ts'
import { adoptDevice } from '../../../transport/session/deviceOwner.ts'
import { restoreUnsent } from '../../../transport/session/unsentCopy.ts'

/**
 * Public pages know no user. Those that show the owner's tools must: after another sign-in, they would write to the next user's
 * account. A whole session would also take over what closed windows have left for the composer, which these pages don't have.
 */
export async function loadOwnDrafts() {
  const { data, error } = await authClient.getSession()
  if (error) throw error
  if (!data) return
  await restoreUnsent()
  adoptDevice(data.user.id)
  noteDrafts.load()
}
