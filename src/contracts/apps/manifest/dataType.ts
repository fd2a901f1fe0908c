import * as z from 'zod/mini'
import { isObject } from '../../isObject.ts'
import { integerOf, type RuleIssue, rules, stableIdentifier } from '../schemaParts.ts'
import { fieldName, typesOf, validateDataSchema } from './dataSchema.ts'

const field = z.string().check(z.regex(fieldName))

const indexSchema = z.strictObject({
  field,
  kind: z.enum(['string', 'number', 'boolean', 'datetime']),
  filterable: z._default(z.boolean(), true),
  sortable: z._default(z.boolean(), false),
})

const searchSchema = z.strictObject({
  lexical: z._default(z.array(field).check(z.maxLength(16)), []),
  semantic: z._default(z.array(field).check(z.maxLength(8)), []),
})

const fields = z.strictObject({
  typeKey: stableIdentifier,
  schemaVersion: integerOf(1, 10_000),
  schema: z.record(z.string(), z.unknown()),
  indexes: z._default(z.array(indexSchema).check(z.maxLength(32)), []),
  search: z._default(searchSchema, { lexical: [], semantic: [] }),
  sensitivity: z._default(z.enum(['normal', 'sensitive']), 'normal'),
})

/** A kind of record that an App keeps. */
export type DataTypeSpec = z.output<typeof fields>

type Index = DataTypeSpec['indexes'][number]

const longestIndexedText = 2048

function fitsKind(kind: Index['kind'], property: Record<string, unknown>): boolean {
  const types = typesOf(property)
  if (kind === 'number') return types.includes('number') || types.includes('integer')
  if (kind === 'datetime') return types.includes('string') && property.format === 'date-time'
  return types.includes(kind)
}

function indexIssues({ kind }: Index, property: unknown): { member: keyof Index; message: string }[] {
  if (!isObject(property)) return [{ member: 'field', message: 'index references an undeclared field' }]
  const { maxLength } = property
  const isShort = typeof maxLength === 'number' && maxLength <= longestIndexedText
  return [
    ...(fitsKind(kind, property)
      ? []
      : [{ member: 'kind' as const, message: 'index kind does not match the field schema' }]),
    ...(kind !== 'string' || isShort
      ? []
      : [
          { member: 'field' as const, message: `indexed strings require maxLength <= ${longestIndexedText}` },
        ]),
  ]
}

/** Finds what contradicts itself in a data type. */
export function refineDataType({ schema, indexes, search }: DataTypeSpec): RuleIssue[] {
  const { issues, properties } = validateDataSchema(schema)
  const property = (name: string) => (Object.hasOwn(properties, name) ? properties[name] : undefined)
  const isText = (name: string) => {
    const found = property(name)
    return isObject(found) && typesOf(found).includes('string')
  }
  return [
    ...issues.map((message) => ({ path: ['schema'], message })),
    ...indexes.flatMap((index, i) => [
      ...(indexes.findIndex(({ field }) => field === index.field) < i
        ? [{ path: ['indexes', i, 'field'], message: 'duplicate index field' }]
        : []),
      ...indexIssues(index, property(index.field)).map(({ member, message }) => ({
        path: ['indexes', i, member],
        message,
      })),
    ]),
    ...[...search.lexical, ...search.semantic]
      .filter((name) => !isText(name))
      .map((name) => ({ path: ['search'], message: `search field ${name} must be a declared string` })),
  ]
}

export const dataTypeSchema = fields.check(rules(refineDataType))
