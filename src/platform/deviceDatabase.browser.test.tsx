import { expect, test, vi } from 'vitest'
import { deviceDatabase } from './deviceDatabase.ts'

test('what is stored is there for the next page', async () => {
  const name = crypto.randomUUID()
  await deviceDatabase(name, 'words')((store) => store.put('kept', 'a'))
  await expect(deviceDatabase(name, 'words')((store) => store.get('a'))).resolves.toBe('kept')
})

test('a database that the browser has closed meanwhile is opened again', async () => {
  const begin = vi.spyOn(IDBDatabase.prototype, 'transaction')
  const request = deviceDatabase(crypto.randomUUID(), 'words')
  await request((store) => store.put('kept', 'a'))
  const [database] = begin.mock.contexts
  if (database instanceof IDBDatabase) database.close()
  await expect(request((store) => store.get('a'))).resolves.toBe('kept')
  begin.mockRestore()
})
