import { expect, test } from 'vitest'
import { startCallers } from '../../testCallers.ts'

const { database, as, upload } = startCallers()

async function sharedFile(ownerId: string) {
  const owner = as(ownerId)
  await upload(ownerId, `${ownerId}.txt`)
  const share = (settings: { password?: string; expireAt?: Date; isCancel?: boolean } = {}) =>
    owner.resourceShare.share({ id: `${ownerId}.txt`, ...settings })
  const token = (await share()).shareEncryptedUrl ?? ''
  const open = (password?: string) => as().resourceShare.publicDetail({ shareEncryptedUrl: token, password })
  return { owner, share, token, open }
}

test('a link shows a file until that is deleted or the link withdrawn, and the next one is new', async () => {
  const { owner, share, token, open } = await sharedFile('ann')
  expect(await open()).toMatchObject({ data: { name: 'ann.txt', size: 7, mime: 'text/plain' } })
  await owner.attachment.delete({ id: 'ann.txt' })
  expect(await open()).toEqual({ data: null })
  await expect(share()).rejects.toThrow('This file is in the recycle bin.')
  expect(await owner.attachment.restore({ ids: ['ann.txt'] })).toEqual({ wereShared: true })
  expect(await open()).toEqual({ data: null })
  const next = { shareEncryptedUrl: (await share()).shareEncryptedUrl ?? '' }
  expect(next.shareEncryptedUrl).not.toBe(token)
  expect((await as().resourceShare.publicDetail(next)).data?.name).toBe('ann.txt')
  await share({ isCancel: true })
  expect(await as().resourceShare.publicDetail(next)).toEqual({ data: null })
  await expect(as('stranger').resourceShare.share({ id: 'ann.txt' })).rejects.toThrow('does not exist')
})

test('a password and an end hold, and the next change takes them off', async () => {
  const { owner, share, token, open } = await sharedFile('bea')
  expect((await share({ password: '123456' })).shareEncryptedUrl).toBe(token)
  const link = { shareEncryptedUrl: token, shareExpiryDate: null, sharePassword: '123456' }
  expect(await owner.resourceShare.detail({ id: 'bea.txt' })).toEqual(link)
  expect(await as('stranger').resourceShare.detail({ id: 'bea.txt' })).toBeNull()
  expect(await open()).toEqual({ hasPassword: true })
  expect((await open('123456')).data?.name).toBe('bea.txt')
  for (let guess = 0; guess < 10; guess++) expect(await open(`00000${guess}`)).toEqual({ hasPassword: true })
  await expect(open('123456')).rejects.toThrow('Too many attempts')
  await share({ expireAt: new Date(Date.now() - 1000) })
  expect(await open()).toEqual({ error: 'expired' })
  await share()
  expect((await open()).data?.name).toBe('bea.txt')
})

test('a password that was encrypted with another key still counts as one', async () => {
  const { owner, share, token, open } = await sharedFile('cem')
  await share({ password: '123456' })
  await database
    .updateTable('fileShare')
    .set({ sealedPassword: 'other' })
    .where('token', '=', token)
    .execute()
  expect(await owner.resourceShare.detail({ id: 'cem.txt' })).toMatchObject({ sharePassword: '' })
  expect(await open('123456')).toEqual({ hasPassword: true })
})
