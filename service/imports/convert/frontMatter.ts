import { frontMatter } from '../../../src/contracts/frontMatter.ts'

export interface Properties {
  title?: string
  tags: string[]
  createdAt?: Date
  updatedAt?: Date
  /** What has no place of its own in a note, as it was written. */
  rest: string
  text: string
}

const unquote = (value: string) =>
  value
    .trim()
    .replace(/^"(.*)"$/s, (_, inside: string) => inside.replace(/\\(["\\])/g, '$1'))
    .replace(/^'(.*)'$/s, (_, inside: string) => inside.replaceAll("''", "'"))

/** A list in brackets or with a line for each item, or a single value. */
function readList(value: string): string[] {
  const inBrackets = /^\s*\[(.*)\]\s*$/s.exec(value)?.[1]
  const items = inBrackets !== undefined ? inBrackets.split(',') : value.split(/\n\s*-\s|^\s*-\s|,/)
  return items.map(unquote).filter(Boolean)
}

const readDate = (value: string): Date | undefined => {
  const date = new Date(unquote(value))
  return Number.isNaN(date.getTime()) ? undefined : date
}

const createdKeys = new Set(['created', 'created_at', 'createdat', 'date', 'date-created', 'creation-date'])
const updatedKeys = new Set([
  ...['updated', 'updated_at', 'updatedat', 'modified', 'lastmod'],
  ...['last-modified', 'date-modified'],
])

/** Reads the properties at the head of a text. */
export function readProperties(source: string): Properties {
  const head = frontMatter.exec(source)?.[0]
  if (!head) return { tags: [], rest: '', text: source }
  const properties: Properties = { tags: [], rest: '', text: source.slice(head.length).replace(/^\n+/, '') }
  const lines = head.trimEnd().split('\n').slice(1, -1).join('\n')
  const rest: string[] = []
  for (const entry of lines.split(/\n(?=[\w-]+:(?:\s|$))/)) {
    const [, name = '', value = ''] = /^([\w-]+):(.*)$/s.exec(entry) ?? []
    const key = name.toLowerCase()
    if (key === 'title' && unquote(value) && !unquote(value).includes('\n'))
      properties.title ??= unquote(value)
    else if (key === 'tags' || key === 'tag') properties.tags.push(...readList(value))
    else if (createdKeys.has(key) && !properties.createdAt && readDate(value)) {
      properties.createdAt = readDate(value)
    } else if (updatedKeys.has(key) && !properties.updatedAt && readDate(value)) {
      properties.updatedAt = readDate(value)
    } else if (value.trim() !== '') rest.push(entry)
  }
  return { ...properties, rest: rest.join('\n') }
}
