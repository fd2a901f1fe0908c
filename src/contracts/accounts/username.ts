import { isInvisible } from '../isInvisible.ts'

/** What people sign in with beside their address, and the address of their public page: 3 to 40 characters. */
export const usernamePattern = /^[a-z0-9][a-z0-9_]{2,39}$/

export const longestName = 80

/** These turn the text after a name around, so that it says something else. Joiners may stay: emoji and Persian need them. */
const turning = /[\u202A-\u202E\u2066-\u2069]/

/** Whether people can tell whose name it is. */
export const isReadableName = (name: string): boolean => !isInvisible(name) && !turning.test(name)

export const unreadableName = 'A name needs letters that others can see, in their usual direction.'

/** What a typed user ID becomes, at every letter. */
export const toUsername = (typed: string): string => typed.toLowerCase().replace(/[^a-z0-9_]/g, '')
