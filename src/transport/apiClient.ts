import { createApiClient } from './api.tsx'

/** For code outside React. */
export const apiClient = createApiClient()
