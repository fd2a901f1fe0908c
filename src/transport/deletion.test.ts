import { QueryClient } from '@tanstack/react-query'
import { TRPCClientError } from '@trpc/client'
import { expect, test } from 'vitest'
import { deletion } from './deletion.ts'

test('deletes what is gone already, and reports all other refusals', async () => {
  const answerTo = (code: string) => {
    const refusal = TRPCClientError.from({ error: { code: -32000, message: code, data: { code } } })
    const { mutationFn } = deletion({ mutationFn: async (_id: string) => Promise.reject(refusal) })
    return mutationFn?.('a comment', { client: new QueryClient(), meta: undefined })
  }
  await expect(answerTo('NOT_FOUND')).resolves.toBeNull()
  await expect(answerTo('FORBIDDEN')).rejects.toThrow('FORBIDDEN')
})
