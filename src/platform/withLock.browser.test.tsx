import { expect, test } from 'vitest'
import { withLock } from './withLock.ts'

test('a task does not wait without end for a tab that is asleep', async () => {
  const { promise: isAwake, resolve: wake } = Promise.withResolvers<void>()
  const other = withLock('notes', () => isAwake)
  expect(await withLock('notes', async () => 'sent', 100)).toBe('sent')
  wake()
  await other
  expect(await withLock('notes', async () => 'sent at once', 100)).toBe('sent at once')
  await expect(withLock('notes', () => Promise.reject(new Error('Refused')), 100)).rejects.toThrow('Refused')
})
