import type * as z from 'zod/mini'

/**
 * Checks a record, and cuts its texts and lists to what the schema allows. Otherwise one command with much output
 * would end the whole run.
 */
export function parseAndCut<Schema extends z.ZodMiniType>(schema: Schema, value: unknown): z.output<Schema> {
  const result = schema.safeParse(value)
  if (result.success) return result.data
  const copy: unknown = structuredClone(value)
  let isCut = false
  for (const issue of result.error.issues) {
    if (issue.code !== 'too_big' || (issue.origin !== 'string' && issue.origin !== 'array')) continue
    cut(copy, issue.path, Number(issue.maximum))
    isCut = true
  }
  // The members of a list are checked only once it is short enough.
  if (isCut) return parseAndCut(schema, copy)
  throw result.error
}

function cut(record: unknown, path: readonly PropertyKey[], length: number) {
  const [name, ...rest] = path
  if (typeof record !== 'object' || record === null || name === undefined) return
  const member: unknown = Reflect.get(record, name)
  if (rest.length > 0) cut(member, rest, length)
  // A cut through a pair would leave half a character.
  else if (typeof member === 'string') {
    Reflect.set(record, name, member.slice(0, length).replace(/[\ud800-\udbff]$/, ''))
  } else if (Array.isArray(member)) Reflect.set(record, name, member.slice(0, length))
}
