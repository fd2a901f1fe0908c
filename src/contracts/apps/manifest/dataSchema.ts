import { isObject } from '../../isObject.ts'

/** A JSON object of unknown shape. */
type JsonObject = Record<string, unknown>

export const fieldName = /^[A-Za-z]\w{0,63}$/

/** Credentials belong into encrypted secrets, not into records that searches read. */
const credentialName =
  /password|passphrase|private.?key|recovery|seed.?phrase|mnemonic|otp.?secret|api.?secret/i

const numberKeywords = ['minimum', 'maximum', 'exclusiveMinimum', 'exclusiveMaximum', 'multipleOf']

const keywords: Record<string, string[]> = {
  object: ['properties', 'required', 'additionalProperties', 'minProperties', 'maxProperties'],
  array: ['items', 'minItems', 'maxItems', 'uniqueItems'],
  string: ['minLength', 'maxLength', 'pattern', 'format'],
  number: numberKeywords,
  integer: numberKeywords,
  boolean: [],
  null: [],
}
const isTypeName = (name: unknown): name is string =>
  typeof name === 'string' && Object.hasOwn(keywords, name)

const commonKeywords = ['type', 'title', 'description', 'default', 'enum', 'const']
const dynamicKeywords = ['$ref', '$dynamicRef', 'patternProperties', 'unevaluatedProperties']

const formats: unknown[] = [
  ...['date-time', 'date', 'time', 'duration', 'uri', 'uri-reference', 'email', 'hostname', 'ipv4', 'ipv6'],
  'uuid',
]

const [mostCharacters, mostNodes, mostLevels, mostItems] = [65_536, 256, 8, 1000]

/** Otherwise the App would be listed, and could not save anything. */
function isPattern(pattern: string): boolean {
  try {
    new RegExp(pattern, 'u')
    return true
  } catch {
    return false
  }
}

/** The types of a node: a single name or a list in the schema. */
export const typesOf = ({ type }: JsonObject): unknown[] =>
  (Array.isArray(type) ? type : [type]).filter((name) => name !== undefined)

class SchemaWalk {
  readonly issues: string[] = []
  #nodes = 0

  visit(node: unknown, path: string, level: number) {
    this.#nodes++
    if (this.#nodes > mostNodes) this.issues.push('schema exceeds node budget')
    else if (level > mostLevels) this.issues.push('schema exceeds depth budget')
    else if (!isObject(node)) this.issues.push(`${path} must be a schema object`)
    else this.#visitNode(node, path, level)
  }

  #visitNode(node: JsonObject, path: string, level: number) {
    if (dynamicKeywords.some((key) => key in node)) {
      this.issues.push(`${path} uses an unsupported dynamic schema feature`)
    }
    const types = typesOf(node)
    if (types.length === 0 || !types.every(isTypeName)) this.issues.push(`${path}.type is invalid`)
    const own = types.filter(isTypeName).flatMap((name) => keywords[name] ?? [])
    const allowed = [...commonKeywords, ...dynamicKeywords, ...own]
    for (const key of Object.keys(node)) {
      if (!allowed.includes(key)) this.issues.push(`${path}.${key} is not supported`)
    }
    if (types.includes('object')) this.#visitObject(node, path, level)
    if (types.includes('array')) this.#visitArray(node, path, level)
    if (types.includes('string') && node.format !== undefined && !formats.includes(node.format)) {
      this.issues.push(`${path}.format is unsupported`)
    }
    if (typeof node.pattern === 'string' && !isPattern(node.pattern)) {
      this.issues.push(`${path}.pattern is not a regular expression with the flag "u"`)
    }
  }

  #visitObject({ additionalProperties, properties, required }: JsonObject, path: string, level: number) {
    if (additionalProperties !== false) this.issues.push(`${path} must set additionalProperties=false`)
    if (!isObject(properties)) this.issues.push(`${path}.properties is required`)
    const declared = isObject(properties) ? properties : {}
    for (const [name, property] of Object.entries(declared)) {
      if (!fieldName.test(name)) this.issues.push(`${path}.${name} is not a stable field name`)
      if (credentialName.test(name)) this.issues.push(`${path}.${name} is a prohibited credential field`)
      this.visit(property, `${path}.${name}`, level + 1)
    }
    if (required === undefined) return
    const names = Array.isArray(required) ? required : [undefined]
    if (names.some((name) => typeof name !== 'string' || !Object.hasOwn(declared, name))) {
      this.issues.push(`${path}.required references an undeclared field`)
    }
    if (new Set(names).size < names.length) this.issues.push(`${path}.required has duplicates`)
  }

  #visitArray({ items, maxItems }: JsonObject, path: string, level: number) {
    if (items === undefined) this.issues.push(`${path}.items is required`)
    else this.visit(items, `${path}[]`, level + 1)
    if (typeof maxItems !== 'number' || maxItems > mostItems) {
      this.issues.push(`${path}.maxItems must be declared and <= ${mostItems}`)
    }
  }
}

/** Checks the schema of an App's records, which may use a small part of JSON Schema. */
export function validateDataSchema(schema: unknown): { issues: string[]; properties: JsonObject } {
  if (!isObject(schema)) return { issues: ['schema must be an object'], properties: {} }
  if (JSON.stringify(schema).length > mostCharacters) {
    return { issues: ['schema exceeds 64 KiB'], properties: {} }
  }
  const walk = new SchemaWalk()
  walk.visit(schema, '$data', 1)
  if (!typesOf(schema).includes('object')) walk.issues.push('root schema must be an object')
  return { issues: walk.issues, properties: isObject(schema.properties) ? schema.properties : {} }
}
