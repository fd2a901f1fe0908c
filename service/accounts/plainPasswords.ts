import type { PasswordHashing } from './createAuth.ts'

/** For tests: hashes would take most of the time of one that only needs an account. */
export const plainPasswords: PasswordHashing = {
  hash: async (password) => password,
  verify: async ({ hash, password }) => hash === password,
}
