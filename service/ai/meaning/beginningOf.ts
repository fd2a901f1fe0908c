import { hash } from 'node:crypto'

/** Characters that clients send of a note to find others like it. */
const length = 600

export const beginningOf = (text: string) => hash('sha256', text.slice(0, length).trim(), 'base64url')
