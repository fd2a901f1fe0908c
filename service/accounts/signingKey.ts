import { randomBytes } from 'node:crypto'
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Settings } from '../settings.ts'

/**
 * Signs the session cookies. A generated key is stored in the data folder, because a new one would sign out all users.
 */
export function signingKey({ secret, dataFolder }: Settings): string {
  if (secret) return secret
  const file = join(dataFolder, 'signing-key')
  try {
    writeFileSync(file, randomBytes(32).toString('hex'), { flag: 'wx', mode: 0o600 })
  } catch (error) {
    if (!(error instanceof Error && 'code' in error && error.code === 'EEXIST')) throw error
  }
  return readFileSync(file, 'utf8')
}
