import { z } from 'zod'
import { typesOf } from '../../../src/contracts/apps/manifest/dataSchema.ts'
import { canonicalJson } from '../../../src/contracts/apps/sorting.ts'
import { isObject } from '../../../src/contracts/isObject.ts'
import { withinTime } from './withinTime.ts'

type Schema = Record<string, unknown>

const timeOfDay = z.iso.datetime({ local: true, offset: true })

const formats: Record<string, z.ZodType> = {
  'date-time': z.iso.datetime({ offset: true }),
  date: z.iso.date(),
  time: z.string().refine((text) => timeOfDay.safeParse(`2000-01-01T${text}`).success),
  duration: z.iso.duration(),
  uri: z.url(),
  'uri-reference': z.string().refine((text) => URL.canParse(text, 'https://example.org')),
  email: z.email(),
  hostname: z.hostname(),
  ipv4: z.ipv4(),
  ipv6: z.ipv6(),
  uuid: z.uuid(),
}

function typeOf(value: unknown): string {
  if (value === null) return 'null'
  if (Array.isArray(value)) return 'array'
  return typeof value
}

const isOfType = (value: unknown, types: readonly unknown[]) =>
  types.includes(typeOf(value)) || (types.includes('integer') && Number.isInteger(value))

/** A limit that is missing allows everything. */
const isWithin = (size: number, least: unknown, most: unknown) =>
  !(typeof least === 'number' && size < least) && !(typeof most === 'number' && size > most)

const isMultiple = (value: number, step: unknown) => {
  if (typeof step !== 'number') return true
  const count = value / step
  return Math.abs(count - Math.round(count)) < 1e-9
}

function fits(value: unknown, schema: unknown): boolean {
  if (!isObject(schema) || !isOfType(value, typesOf(schema))) return false
  const isSame = (other: unknown) => canonicalJson(other) === canonicalJson(value)
  if ('const' in schema && !isSame(schema.const)) return false
  if (Array.isArray(schema.enum) && !schema.enum.some(isSame)) return false
  if (typeof value === 'string') return fitsText(value, schema)
  if (typeof value === 'number') return fitsNumber(value, schema)
  if (Array.isArray(value)) return fitsList(value, schema)
  return !isObject(value) || fitsObject(value, schema)
}

function fitsText(text: string, { minLength, maxLength, pattern, format }: Schema): boolean {
  if (!isWithin([...text].length, minLength, maxLength)) return false
  if (typeof format === 'string' && !formats[format]?.safeParse(text).success) return false
  return typeof pattern !== 'string' || new RegExp(pattern, 'u').test(text)
}

function fitsNumber(value: number, schema: Schema): boolean {
  const { minimum, maximum, exclusiveMinimum, exclusiveMaximum, multipleOf } = schema
  return (
    isWithin(value, minimum, maximum) &&
    !(typeof exclusiveMinimum === 'number' && value <= exclusiveMinimum) &&
    !(typeof exclusiveMaximum === 'number' && value >= exclusiveMaximum) &&
    isMultiple(value, multipleOf)
  )
}

function fitsList(list: unknown[], { items, minItems, maxItems, uniqueItems }: Schema): boolean {
  return (
    isWithin(list.length, minItems, maxItems) &&
    !(uniqueItems === true && new Set(list.map(canonicalJson)).size < list.length) &&
    list.every((item) => fits(item, items))
  )
}

function fitsObject(value: Schema, { properties, required, minProperties, maxProperties }: Schema): boolean {
  const declared = isObject(properties) ? properties : {}
  const names = Object.keys(value)
  return (
    isWithin(names.length, minProperties, maxProperties) &&
    !(Array.isArray(required) && required.some((name) => !Object.hasOwn(value, name))) &&
    names.every((name) => Object.hasOwn(declared, name) && fits(value[name], declared[name]))
  )
}

/** Whether a record fits the schema of its type, which `validateDataSchema` has accepted. */
export const fitsSchema = (data: unknown, schema: unknown) => withinTime(() => fits(data, schema))
