import { expect, test, vi } from 'vitest'
import { event } from '../../transport/event.ts'
import { onEndedSession, queryClient } from '../../transport/queryClient.ts'
import { handleUnauthorized } from './handleUnauthorized.ts'

onEndedSession(handleUnauthorized)

const refuse = (message: string) => () => Promise.reject(new Error(message))

test.each([
  { message: 'Unauthorized', signOuts: [1, 2] },
  { message: 'Too busy', signOuts: [0, 0] },
])('the error "$message" signs out $signOuts times', async ({ message, signOuts }) => {
  const listener = vi.fn()
  event.on('user:signout', listener)
  const query = queryClient.query({ queryKey: [message], queryFn: refuse(message), retry: 3 })
  query.catch(() => {})
  await new Promise((resolve) => setTimeout(resolve, 100))
  const afterQuery = listener.mock.calls.length
  const mutation = queryClient.getMutationCache().build(queryClient, { mutationFn: refuse(message) })
  await expect(mutation.execute(undefined)).rejects.toThrow(message)
  expect([afterQuery, listener.mock.calls.length]).toEqual(signOuts)
  queryClient.clear()
  event.off('user:signout', listener)
})
