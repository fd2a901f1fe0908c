// zod/mini, because the client checks the queries of Apps under development.
import * as z from 'zod/mini'
import { jsonValue } from './jsonValue.ts'
import { fieldName } from './manifest/dataSchema.ts'
import { integerOf, textOf } from './schemaParts.ts'

export const entityTypeKey = z.string().check(z.regex(/^[a-z][a-z\d]*(?:[.-][a-z\d]+)*$/), z.maxLength(96))

const field = z.string().check(z.regex(fieldName))

const filter = z.strictObject({
  field,
  operator: z.enum(['eq', 'in', 'lt', 'lte', 'gt', 'gte']),
  value: jsonValue,
})

/** Which of its records an App asks for. */
export const entityQuerySchema = z.strictObject({
  typeKey: entityTypeKey,
  status: z._default(z.enum(['active', 'trashed', 'all']), 'active'),
  filters: z._default(z.array(filter).check(z.maxLength(8)), []),
  sort: z._default(z.strictObject({ field, direction: z.enum(['asc', 'desc']) }), {
    field: 'updatedAt',
    direction: 'desc',
  }),
  cursor: z.optional(textOf(1, 4096)),
  limit: z._default(integerOf(1, 100), 20),
})
