import { TRPCClientError } from '@trpc/client'
import { expect, test } from 'vitest'
import { withReason } from './withReason.ts'

const refusal = (message: string, code: string) =>
  TRPCClientError.from({ error: { code: -32000, message, data: { code } } })

test.each([
  [refusal('The disk is full.', 'INTERNAL_SERVER_ERROR'), 'Not sent. The disk is full.'],
  [refusal('Unauthorized', 'UNAUTHORIZED'), 'Not sent.'],
  [TRPCClientError.from(new TypeError('Failed to fetch')), 'Not sent.'],
])('only a refusal has a reason for people: %s', (error, told) => {
  expect(withReason('Not sent.', error)).toBe(told)
})
