import { expect, test } from 'vitest'
import { startCallers } from '../../testCallers.ts'
import { createSecretShare, revealSecretShare, revokeSecretShare } from './secretShares.ts'

const { database } = startCallers()
const payload = { username: 'ann', password: 'correct horse' }
const create = (options: { expiresInSeconds?: number; maxViews?: number } = {}) =>
  createSecretShare(database, 'ann', { payload, expiresInSeconds: 60, maxViews: 1, ...options })

test('a secret opens as often as it may, also for visitors at the same time', async () => {
  const { token } = await create({ maxViews: 2 })
  const stored = JSON.stringify(await database.selectFrom('secretShare').selectAll().execute())
  expect(stored).not.toContain('horse')
  expect(stored).not.toContain(token)
  const views = await Promise.all([1, 2, 3].map(() => revealSecretShare(database, token)))
  expect(views.filter(Boolean)).toEqual([payload, payload])
  expect(await database.selectFrom('secretShare').selectAll().execute()).toEqual([])
})

test('a revoked or expired secret does not open, and only its owner revokes it', async () => {
  const { id, token } = await create()
  await revokeSecretShare(database, 'bea', id)
  expect(await revealSecretShare(database, token)).toEqual(payload)
  const revoked = await create()
  await revokeSecretShare(database, 'ann', revoked.id)
  expect(await revealSecretShare(database, revoked.token)).toBeUndefined()
  const expired = await create({ expiresInSeconds: -1 })
  expect(await revealSecretShare(database, expired.token)).toBeUndefined()
  expect(await revealSecretShare(database, 'unknown')).toBeUndefined()
})

test('a visitor whose answer was lost gets it once more, and nobody else does', async () => {
  const { token } = await create()
  expect(await revealSecretShare(database, token, 'first')).toEqual(payload)
  expect(await revealSecretShare(database, token, 'first')).toEqual(payload)
  expect(await revealSecretShare(database, token, 'second')).toBeUndefined()
})
