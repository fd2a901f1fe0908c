import { TRPCError } from '@trpc/server'
import type { Database } from '../database/openDatabase.ts'
import type { Auth } from './createAuth.ts'
import { endPendingAccess } from './endPendingAccess.ts'

export async function checkPassword(auth: Auth, password: string) {
  const { minPasswordLength, maxPasswordLength } = (await auth.$context).password.config
  if (password.length >= minPasswordLength && password.length <= maxPasswordLength) return
  const message = `A password has ${minPasswordLength} to ${maxPasswordLength} characters.`
  throw new TRPCError({ code: 'BAD_REQUEST', message })
}

/** Sets a password without checking the old one. Sessions go on. */
export async function setPassword(database: Database, auth: Auth, userId: string, password: string) {
  await checkPassword(auth, password)
  const { internalAdapter, password: passwords } = await auth.$context
  const hash = await passwords.hash(password)
  if (await internalAdapter.findCredentialAccount(userId)) {
    await internalAdapter.updatePassword(userId, hash)
  } else {
    await internalAdapter.createAccount({
      userId,
      providerId: 'credential',
      accountId: userId,
      password: hash,
    })
  }
  await endPendingAccess(database, userId)
}

/** For accounts that only sign in through a provider. Changing a password requires the old one. */
export async function setFirstPassword(database: Database, auth: Auth, userId: string, password: string) {
  const { internalAdapter } = await auth.$context
  if (await internalAdapter.findCredentialAccount(userId)) {
    throw new TRPCError({ code: 'CONFLICT', message: 'This account has a password already.' })
  }
  await setPassword(database, auth, userId, password)
}
