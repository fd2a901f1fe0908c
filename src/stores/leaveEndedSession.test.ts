/*
 * Checks that a query and a mutation that fail as unauthorized each emit one sign-out through the
 * shared query client, while other errors emit none.
 */
import { expect, test, vi } from 'vitest'
import { event } from '../transport/event.ts'
import { onEndedSession, queryClient } from '../transport/queryClient.ts'
import { leaveEndedSession } from './leaveEndedSession.ts'

onEndedSession(leaveEndedSession)

const refuse = (message: string) => () => Promise.reject(new Error(message))

// The counts are running totals: the first is taken after the query, the second after the
// mutation.
test.each([
  { message: 'Unauthorized', signOuts: [1, 2] },
  { message: 'Too busy', signOuts: [0, 0] },
])('the answer "$message" signs out $signOuts times', async ({ message, signOuts }) => {
  const heard = vi.fn()
  event.on('user:signout', heard)
  const question = queryClient.query({ queryKey: [message], queryFn: refuse(message), retry: 3 })
  // The test does not await the query, so its rejection needs a handler to not be reported as
  // unhandled.
  question.catch(() => {})
  await new Promise((resolve) => setTimeout(resolve, 100))
  const afterQuery = heard.mock.calls.length
  const change = queryClient.getMutationCache().build(queryClient, { mutationFn: refuse(message) })
  await expect(change.execute(undefined)).rejects.toThrow(message)
  expect([afterQuery, heard.mock.calls.length]).toEqual(signOuts)
  queryClient.clear()
  event.off('user:signout', heard)
})
