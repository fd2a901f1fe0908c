import { join } from 'node:path'

export interface Settings {
  port: number
  dataFolder: string
  /** The address in mailed links: to be set where people open another one than localhost. */
  publicOrigin: string
  /** Whether people open it at an address of its own: strangers may then have accounts here. */
  isPublic: boolean
  /** Other page origins that may call the service with the user's cookie. */
  pageOrigins: string[]
  verifyEmail: boolean
  /** The largest file that an upload may hold. */
  maxUploadMegabytes: number
  /** The largest archive that people may import, and the most that it may unpack to. */
  maxImportGigabytes: number
  maxUnpackedImportGigabytes: number
  /** Signs the session cookies; without it a generated key is kept in the data folder. */
  secret?: string
  /** Gives everybody a model that answers without a provider. */
  hasDemoModel: boolean
  /** Slows down the guessing of passwords. Counted for each address that asks; 0 switches it off. */
  signInsPerMinute: number
}

export function readSettings(env: NodeJS.ProcessEnv): Settings {
  const port = Number(env.PORT || 3333)
  return {
    port,
    dataFolder: env.QUENZO_DATA || join(import.meta.dirname, '..', '.data'),
    publicOrigin: env.QUENZO_ORIGIN || `http://localhost:${port}`,
    isPublic: Boolean(env.QUENZO_ORIGIN),
    pageOrigins: (env.QUENZO_PAGE_ORIGINS || '').split(',').filter(Boolean),
    verifyEmail: env.QUENZO_VERIFY_EMAIL === '1',
    maxUploadMegabytes: Number(env.QUENZO_MAX_UPLOAD_MB || 1024),
    maxImportGigabytes: Number(env.QUENZO_MAX_IMPORT_GB || 16),
    maxUnpackedImportGigabytes: Number(env.QUENZO_MAX_UNPACKED_IMPORT_GB || 64),
    hasDemoModel: env.QUENZO_DEMO_MODEL === '1',
    secret: env.QUENZO_SECRET,
    signInsPerMinute: Number(env.QUENZO_SIGN_INS_PER_MINUTE || 60),
  }
}
