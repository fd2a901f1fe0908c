import { createApiClient } from './api.tsx'

/** For code that lives as long as the page, outside all screens. Calls that it makes together share a request. */
export const apiClient = createApiClient()
