import { randomUUID } from 'node:crypto'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import superjson from 'superjson'
import { expect, test } from 'vitest'
import { z } from 'zod'
import { appRouter } from './router.ts'
import { startService, type Visitor } from './testService.ts'

interface Procedure {
  _def: { type: 'query' | 'mutation'; inputs: z.ZodType[] }
}

const procedures = Object.entries(appRouter._def.procedures as unknown as Record<string, Procedure>)

/** All that strangers may call. */
const publicProcedures = [
  'blog.home',
  'blog.post',
  'blog.comments.list',
  'conversation.publicDetail',
  'note.publicDetail',
  'public.musicMetadata',
  'resourceShare.publicDetail',
  'workspace.signInScreen',
]

const service = await startService()

/** Calls all procedures whose path matches, each with its own input. Returns the code of each refusal. */
async function callAll(visitor: Visitor, inputOf: (schema?: z.ZodType) => unknown, paths = /./) {
  const codes = new Map<string, string | undefined>()
  for (const type of ['query', 'mutation']) {
    const calls = procedures.filter(([path, { _def }]) => _def.type === type && paths.test(path))
    while (calls.length > 0) {
      const batch = calls.splice(0, 100)
      const inputs = batch.map(([, { _def }]) => superjson.serialize(inputOf(_def.inputs[0])))
      const paths = batch.map(([path]) => path)
      const answer = await visitor.post(`/trpc/${paths.join()}?batch=1`, { ...inputs })
      const results: { error?: { json: { data: { code: string } } } }[] = await answer.json()
      for (const [index, path] of paths.entries()) codes.set(path, results[index]?.error?.json.data.code)
    }
  }
  return codes
}

test('strangers may call the public procedures, and no other', async () => {
  const codes = await callAll(service.visitor(), () => null)
  const open = [...codes].filter(([, code]) => code !== 'UNAUTHORIZED').map(([path]) => path)
  expect(open.sort()).toEqual(publicProcedures.sort())
})

/** What is used of a JSON schema. */
interface Shape {
  type?: string
  properties?: Record<string, Shape>
  required?: string[]
  items?: Shape
  anyOf?: Shape[]
  enum?: unknown[]
  const?: unknown
  format?: string
}

const newId = '11111111-1111-4111-8111-111111111111'

const formats: Record<string, string> = {
  uuid: newId,
  uri: 'https://a.invalid',
  email: 'a@b.example',
  'date-time': '2100-01-01T00:00:00Z',
}

interface Odd {
  text: string
  number: number
  /** For members of any type, and for dates. */
  other: unknown
}

/** Returns an input of this shape that has the odd values wherever they fit. */
function fill(shape: Shape, odd: Odd, isShort: boolean): unknown {
  const { type, properties = {}, required = [], items = {}, anyOf, format = '' } = shape
  if (shape.const !== undefined) return shape.const
  if (shape.enum) return shape.enum[0]
  // The last one is often null, or no text.
  const alternative = anyOf?.at(isShort ? -1 : 0)
  if (alternative) return fill(alternative, odd, isShort)
  if (type === 'array') return [fill(items, odd, isShort)]
  if (type === 'string') return formats[format] ?? odd.text
  if (type === 'number' || type === 'integer') return odd.number
  if (type === 'boolean') return true
  if (type !== 'object') return odd.other
  const names = isShort ? required : Object.keys(properties)
  return Object.fromEntries(names.map((name) => [name, fill(properties[name] ?? {}, odd, isShort)]))
}

const inputWith = (odd: Odd, isShort: boolean) => (schema?: z.ZodType) =>
  schema && fill(z.toJSONSchema(schema, { io: 'input', unrepresentable: 'any' }) as Shape, odd, isShort)

function readRows() {
  const database = new DatabaseSync(join(service.dataFolder, 'quenzo.sqlite'), { readOnly: true })
  const tables = database.prepare("SELECT name FROM sqlite_schema WHERE type = 'table'").all()
  const rows = tables.flatMap(({ name }) => database.prepare(`SELECT * FROM "${name}"`).all())
  database.close()
  return rows
}

test('no procedure changes what belongs to somebody else', async () => {
  const ann = await service.visitor().signUp('ann@a.example')
  const odd = { text: newId, number: 1, other: new Date() }
  for (const isShort of [true, false]) await callAll(ann, inputWith(odd, isShort), /create|follow|set/i)
  const before = readRows()
  const ids = new Set(before.flatMap(({ id }) => (typeof id === 'string' ? id : [])))
  const eve = await service.visitor().signUp('eve@a.example')
  for (const text of ids) await callAll(eve, inputWith({ ...odd, text }, true))
  const after = new Set(readRows().map((row) => JSON.stringify(row)))
  expect(before.filter((row) => !after.has(JSON.stringify(row)))).toEqual([])
})

/** Clients send changes once more whose answer was lost, but not these, which `src/transport/lostAnswers.ts` names. */
const creatingAnother = ['agentRun.createConversation', 'agentToken.create']

test('what is created twice under one id is there once', async () => {
  const visitor = await service.visitor().signUp('twice@a.example')
  const create = (path: string) =>
    callAll(visitor, inputWith({ text: newId, number: 1, other: null }, false), RegExp(`^${path}$`))
  const doubled: string[] = []
  for (const [path] of procedures.filter(([path]) => /create/i.test(path))) {
    await create(path)
    const { length } = readRows()
    await create(path)
    if (readRows().length > length) doubled.push(path)
  }
  expect(doubled.sort()).toEqual(creatingAnother)
})

test.each<Odd>([
  // The id of what they have created meanwhile.
  { text: newId, number: 1, other: new Date(8.64e15) },
  { text: '\ud800', number: -1, other: new Date(-8.64e15) },
  { text: 'a\0b', number: 8.64e15, other: null },
  { text: '__proto__', number: 0.5, other: { type: '__proto__' } },
  { text: '123456', number: 20, other: [[]] },
])('no procedure fails with %j', async (odd) => {
  const visitor = await service.visitor().signUp(`${randomUUID()}@example.com`)
  // Twice, since some fail with what is stored by then.
  for (const isShort of [false, true, false, true]) {
    const codes = await callAll(visitor, inputWith(odd, isShort))
    expect([...codes].filter(([, code]) => code === 'INTERNAL_SERVER_ERROR')).toEqual([])
  }
})
