import { beforeEach, expect, test } from 'vitest'
import { adoptDevice } from '../../../transport/session/deviceOwner.ts'
import { dropForeignViewState, embeddedStorage } from './embeddedStorage.ts'

adoptDevice('bob')
beforeEach(() => localStorage.clear())

test('an App can keep 256 KB on the device, whatever others keep', async () => {
  const [beans, peas] = [embeddedStorage('org.example.beans'), embeddedStorage('org.example.peas')]
  await beans.set('first', 'a'.repeat(200_000))
  await expect(beans.set('second', '豆'.repeat(25_000))).rejects.toThrow('STORAGE_FULL')
  await peas.set('second', '豆'.repeat(25_000))
  await beans.set('first', ['shorter'])
  await beans.set('second', 1)
  expect([await beans.get('first'), await beans.get('second'), await beans.get('third')]).toEqual([
    ['shorter'],
    1,
    null,
  ])
  await beans.remove('second')
  expect(await beans.get('second')).toBeNull()
})

test('what the Apps of another user have kept goes when somebody else signs in', async () => {
  localStorage.setItem('quenzo:custom-view-state-owner', 'ann')
  localStorage.setItem('quenzo:custom-view-state:org.example.beans:sorting', '"name"')
  localStorage.setItem('theme', 'dark')
  dropForeignViewState()
  expect(await embeddedStorage('org.example.beans').get('sorting')).toBeNull()
  await embeddedStorage('org.example.beans').set('sorting', 'count')
  dropForeignViewState()
  expect(await embeddedStorage('org.example.beans').get('sorting')).toBe('count')
  expect(localStorage.getItem('theme')).toBe('dark')
})
