import { expect, test } from 'vitest'
import { finishBeforeReload, readyToReload } from './beforeReload.ts'

test('a reload waits for what is being stored, and for what follows from that', async () => {
  const done: string[] = []
  const finish = async (name: string) => {
    await new Promise((resolve) => setTimeout(resolve, 5))
    done.push(name)
  }
  finishBeforeReload(Promise.reject(new Error('No room')))
  finishBeforeReload(finish('recording').then(() => finishBeforeReload(finish('file'))))
  await readyToReload()
  expect(done).toEqual(['recording', 'file'])
})
