/** What people sign in with beside their address, and the address of their public page: 3 to 40 characters. */
export const usernamePattern = /^[a-z0-9][a-z0-9_]{2,39}$/

export const longestName = 80

/** What a typed user ID becomes, at every letter. */
export const toUsername = (typed: string): string => typed.toLowerCase().replace(/[^a-z0-9_]/g, '')
