import { randomBytes } from 'node:crypto'

/** The secret part of a link. Without dots, which would make the URL look like a file. */
export const newShareToken = () => randomBytes(16).toString('base64url')
