import { randomBytes } from 'node:crypto'

/** The secret part of a link. A dot would make the address look like that of a file. */
export const newShareToken = () => randomBytes(16).toString('base64url')
