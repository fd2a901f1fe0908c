import { expect, test } from 'vitest'
import { deviceDatabase } from './deviceDatabase.ts'

test('what is stored is there for the next page', async () => {
  const name = crypto.randomUUID()
  await deviceDatabase(name, 'words')((store) => store.put('kept', 'a'))
  await expect(deviceDatabase(name, 'words')((store) => store.get('a'))).resolves.toBe('kept')
})
