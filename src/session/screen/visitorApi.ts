import { createApiClient } from '../../transport/api.tsx'

/** Skips the check that the session belongs to the page's user: on the sign-in screen, there is none yet. */
export const visitorApi = createApiClient(async () => {})
