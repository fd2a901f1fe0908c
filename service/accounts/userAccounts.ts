import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { sql } from 'kysely'
import { mailAddressOf, nowhere } from '../../src/contracts/accounts/mailAddress.ts'
import { usernamePattern } from '../../src/contracts/accounts/username.ts'
import type { AdminUserRow } from '../../src/contracts/administration/adminUser.ts'
import type { Database } from '../database/openDatabase.ts'
import { deleteAllTokens } from '../tokens/agentTokens.ts'
import type { Auth } from './createAuth.ts'
import { endPendingAccess } from './endPendingAccess.ts'
import { checkPassword, setPassword } from './passwords.ts'
import { changeUsername, isUsernameFree } from './usernames.ts'

export async function listUsers(database: Database): Promise<AdminUserRow[]> {
  const rows = await database
    .selectFrom('user')
    .select(['id', 'name', 'username', 'email', 'role'])
    .select(
      sql<0 | 1>`EXISTS (SELECT 1 FROM account WHERE userId = user.id AND providerId = 'credential')`.as(
        'hasPassword',
      ),
    )
    .orderBy(sql`createdAt`)
    .execute()
  return rows.map(({ id, name, username, email, role, hasPassword }) => ({
    id,
    name: username ?? email,
    nickname: name,
    email: mailAddressOf({ email }),
    role: role ?? 'user',
    loginType: hasPassword ? 'password' : 'oauth',
  }))
}

interface UserToSave {
  /** Absent for a new account. */
  id?: string
  /** The user ID, in lower case. */
  name: string
  nickname: string
  /** Absent or empty to keep it. */
  email?: string
  /** Empty to keep the old one. */
  password: string
}

export async function saveUser(database: Database, auth: Auth, change: UserToSave) {
  const { id, name, nickname, email, password } = change
  if (id === undefined) {
    await checkUsername(database, '', name)
    await checkPassword(auth, password)
    return createUser(database, auth, { name: nickname || name, username: name, password })
  }
  const user = await database
    .selectFrom('user')
    .select(['username', 'email'])
    .where('id', '=', id)
    .executeTakeFirst()
  if (!user) throw new TRPCError({ code: 'NOT_FOUND', message: 'This account does not exist.' })
  const isRenamed = name !== (user.username ?? user.email)
  if (isRenamed) await checkUsername(database, id, name)
  const newEmail = email === user.email ? '' : email
  if (newEmail) await checkEmail(database, newEmail)
  if (password) await checkPassword(auth, password)
  await database.transaction().execute(async (transaction) => {
    if (isRenamed) await changeUsername(transaction, id, name)
    // Links for a new password have gone to the former address, which may be a stranger's.
    if (newEmail) await endPendingAccess(transaction, id)
    await transaction
      .updateTable('user')
      // The default is the email address, which other users must not see.
      .set({ name: nickname || name.split('@')[0], ...(newEmail && { email: newEmail }) })
      .where('id', '=', id)
      .execute()
  })
  // Last: if the names could not be saved, its owner must not be signed out by a change that has failed.
  if (password) {
    await setPassword(database, auth, id, password)
    // Their phone may be lost, or somebody else may know the old password.
    await (await auth.$context).internalAdapter.deleteUserSessions(id)
    await deleteAllTokens(database, id)
  }
}

async function checkEmail(database: Database, email: string) {
  const owner = await database.selectFrom('user').select('id').where('email', '=', email).executeTakeFirst()
  if (owner) throw new TRPCError({ code: 'CONFLICT', message: 'Another account has this address.' })
}

async function checkUsername(database: Database, userId: string, username: string) {
  if (!usernamePattern.test(username)) {
    const message =
      'A username has 3 to 40 lower-case letters, digits and "_", and begins with a letter or digit.'
    throw new TRPCError({ code: 'BAD_REQUEST', message })
  }
  if (!(await isUsernameFree(database, userId, username))) {
    throw new TRPCError({ code: 'CONFLICT', message: 'This username is taken.' })
  }
}

interface NewUser {
  name: string
  username: string
  password: string
}

/** In one transaction: a user without a password would only block the user ID. */
async function createUser(database: Database, auth: Auth, { name, username, password }: NewUser) {
  const { password: passwords } = await auth.$context
  const hash = await passwords.hash(password)
  const id = randomUUID()
  const time = new Date().toISOString()
  const times = { createdAt: time, updatedAt: time }
  await database.transaction().execute(async (transaction) => {
    const email = await freeAddress(transaction, username)
    const names = { name, username, displayUsername: username }
    await transaction
      .insertInto('user')
      .values({ id, ...names, email, emailVerified: true, role: 'user', ...times })
      .execute()
    await transaction
      .insertInto('account')
      .values({
        id: randomUUID(),
        userId: id,
        providerId: 'credential',
        accountId: id,
        password: hash,
        ...times,
      })
      .execute()
  })
}

async function freeAddress(database: Database, username: string): Promise<string> {
  const address = `${username}${nowhere}`
  // Another account may have had this user ID before.
  const owner = await database.selectFrom('user').select('id').where('email', '=', address).executeTakeFirst()
  return owner ? `${username}-${randomUUID()}${nowhere}` : address
}
