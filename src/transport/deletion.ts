import type { UseMutationOptions } from '@tanstack/react-query'
import { unlessGone } from './isNotFound.ts'

/** Options for a mutation that deletes something: what is gone already would stay in sight, and each press be refused. */
export const deletion = <Answer, Failure, Input, Context>({
  mutationFn,
  ...options
}: UseMutationOptions<Answer, Failure, Input, Context>) => ({
  meta: options.meta,
  mutationFn:
    mutationFn && ((...call: Parameters<typeof mutationFn>) => mutationFn(...call).catch(unlessGone)),
})
