import { expect, test } from 'vitest'
import { deviceDatabase } from './deviceDatabase.ts'

test('what is stored is there for the next page, and a database that answers nothing is given up', async () => {
  const name = crypto.randomUUID()
  await deviceDatabase(name, 'words')((store) => store.put('kept', 'a'))
  await expect(deviceDatabase(name, 'words')((store) => store.get('a'))).resolves.toBe('kept')

  const other = await new Promise<IDBDatabase>((resolve) => {
    const opening = indexedDB.open(name)
    opening.onsuccess = () => resolve(opening.result)
  })
  const endless = other.transaction('words', 'readwrite')
  const goOn = () => {
    endless.objectStore('words').get('a').onsuccess = goOn
  }
  goOn()
  await expect(deviceDatabase(name, 'words')((store) => store.get('a'))).rejects.toThrow('does not answer')
  endless.abort()
})
