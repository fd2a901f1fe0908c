import { createCipheriv, createDecipheriv, createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { readKey } from './readKey.ts'

/** The key for encrypted values and signed URLs. Stored in the data folder. */
export const readSecretKey = (dataFolder: string): Buffer => readKey(dataFolder, 'share-key', randomBytes(32))

const [ivLength, tagLength] = [12, 16]

export function seal(key: Buffer, text: string): string {
  const iv = randomBytes(ivLength)
  const cipher = createCipheriv('aes-256-gcm', key, iv)
  const content = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
  return Buffer.concat([iv, cipher.getAuthTag(), content]).toString('base64url')
}

/** Returns null if the text was encrypted with another key. */
export function unseal(key: Buffer, sealed: string): string | null {
  const bytes = Buffer.from(sealed, 'base64url')
  try {
    const decipher = createDecipheriv('aes-256-gcm', key, bytes.subarray(0, ivLength))
    decipher.setAuthTag(bytes.subarray(ivLength, ivLength + tagLength))
    const content = decipher.update(bytes.subarray(ivLength + tagLength))
    return Buffer.concat([content, decipher.final()]).toString('utf8')
  } catch {
    return null
  }
}

export const sign = (key: Buffer, text: string): string =>
  createHmac('sha256', key).update(text).digest('base64url')

/** Constant-time comparison, against timing attacks. */
export function isSame(one: string, other: string): boolean {
  const [a, b] = [Buffer.from(one), Buffer.from(other)]
  return a.length === b.length && timingSafeEqual(a, b)
}
