import { randomUuid } from '../../platform/randomUuid.ts'

const prefix = 'optimistic:'

/** The id of a record that the service has not created yet. */
export const newOptimisticId = () => `${prefix}${randomUuid()}`

export const isOptimisticId = (id: string) => id.startsWith(prefix)
