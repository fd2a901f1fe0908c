import { errorCode } from './errorCode.ts'

/** Options for a mutation that may run twice: if only its answer was lost, people would be told that it failed. */
export const repeatable = {
  retry: (failures: number, error: unknown) => failures < 1 && errorCode(error) === undefined,
}
