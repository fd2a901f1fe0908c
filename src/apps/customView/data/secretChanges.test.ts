import { expect, test, vi } from 'vitest'
import { changeSecret } from './secretChanges.ts'

test('a change that was built on a refused one is not sent: it would replace what another window has saved', async () => {
  const next = vi.fn(async () => 3)
  const refused = changeSecret('beans', () => Promise.reject(new Error('VERSION_CONFLICT')))
  const built = changeSecret('beans', next)
  await expect(refused).rejects.toThrow('VERSION_CONFLICT')
  await expect(built).rejects.toThrow('VERSION_CONFLICT')
  expect(next).not.toHaveBeenCalled()
  expect(await changeSecret('beans', next)).toBe(3)
})
