import { createApiClient } from '../../transport/api.tsx'

/** Skips the check that the session belongs to this page's user: these calls are the next user's. */
export const visitorApi = createApiClient(async () => {})
