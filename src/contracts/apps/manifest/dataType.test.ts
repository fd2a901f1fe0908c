import { expect, test } from 'vitest'
import { validateDataSchema } from './dataSchema.ts'
import { dataTypeSchema } from './dataType.ts'

const objectOf = (properties: object, more: object = {}) => ({
  type: 'object',
  additionalProperties: false,
  properties,
  ...more,
})
const text = { type: 'string', maxLength: 100 }
const listed = (count: number) => Object.fromEntries(Array.from({ length: count }, (_, i) => [`f${i}`, text]))
const nested = (levels: number): object => objectOf(levels > 1 ? { inner: nested(levels - 1) } : {})

test.each<[string, unknown, string[]]>([
  ['nothing', objectOf({}), []],
  [
    'a secretary',
    objectOf({ secretary: text, tags: { type: ['array', 'null'], items: text, maxItems: 1000 } }),
    [],
  ],
  ['no object', [], ['schema must be an object']],
  ['a long text', objectOf({}, { title: 'x'.repeat(65_536) }), ['schema exceeds 64 KiB']],
  ['a text as root', text, ['root schema must be an object']],
  ['256 fields', objectOf(listed(256)), ['schema exceeds node budget']],
  ['8 levels', nested(8), []],
  ['9 levels', nested(9), ['schema exceeds depth budget']],
  [
    'credentials',
    objectOf({ api_secret: text, userPassword: text }),
    [
      '$data.api_secret is a prohibited credential field',
      '$data.userPassword is a prohibited credential field',
    ],
  ],
  [
    'a long list',
    objectOf({ tags: { type: 'array', items: { type: 'text' }, maxItems: 1001 } }),
    ['$data.tags[].type is invalid', '$data.tags.maxItems must be declared and <= 1000'],
  ],
  [
    'a pattern that JavaScript reads without the flag alone',
    objectOf({ day: { ...text, pattern: '^\\d+$' }, code: { ...text, pattern: '^[\\w-.]+$' } }),
    ['$data.code.pattern is not a regular expression with the flag "u"'],
  ],
  [
    'foreign words',
    { type: 'object', $ref: '#', minimum: 1, required: ['a', 'a'] },
    [
      '$data uses an unsupported dynamic schema feature',
      '$data.minimum is not supported',
      '$data must set additionalProperties=false',
      '$data.properties is required',
      '$data.required references an undeclared field',
      '$data.required has duplicates',
    ],
  ],
])('a schema with %s', (_, schema, issues) => {
  expect(validateDataSchema(schema).issues).toEqual(issues)
})

test('indexes and searches name fields of their kind', () => {
  const { error } = dataTypeSchema.safeParse({
    typeKey: 'bean',
    schemaVersion: 1,
    schema: objectOf({ name: text, notes: { type: 'string' }, count: { type: 'integer' } }),
    indexes: [
      { field: 'name', kind: 'string' },
      { field: 'name', kind: 'datetime' },
      { field: 'notes', kind: 'string' },
      { field: 'count', kind: 'number' },
      { field: 'inner', kind: 'string' },
    ],
    search: { lexical: ['name', 'count'] },
  })
  expect(error?.issues.map(({ path, message }) => `${path.join('.')}: ${message}`)).toEqual([
    'indexes.1.field: duplicate index field',
    'indexes.1.kind: index kind does not match the field schema',
    'indexes.2.field: indexed strings require maxLength <= 2048',
    'indexes.4.field: index references an undeclared field',
    'search: search field count must be a declared string',
  ])
})
