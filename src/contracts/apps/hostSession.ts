/** Tells the tokens for Apps' data from all others. */
export const hostSessionPrefix = 'qhs_'

/** Opens the data of one installed App for a few minutes. */
export interface HostSession {
  accessToken: string
  releaseId: string
  /** ISO time. */
  expiresAt: string
}
