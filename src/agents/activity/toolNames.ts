import { startOfText } from '../../contracts/startOfText.ts'

/** Icons by pattern of the tool's name. The first match is used. */
const iconWords: [icon: string, matches: RegExp][] = [
  ['navigation:notes', /^note[_:]/],
  ['tabler:terminal', /^(?:bash|shell|exec|command|terminal|run_command)$/],
  ['tabler:user', /whoami|account|profile/],
  ['tabler:search', /search|grep|find|glob|query|lookup/],
  ['tabler:trash', /purge|trash|delete|remove/],
  ['tabler:refresh', /restore|revert/],
  ['tabler:history', /history/],
  ['tabler:link', /unlink|link|reference|backlink/],
  ['tabler:paperclip', /attach/],
  ['tabler:folder', /folder|directory|^ls$/],
  ['tabler:tag', /tag/],
  ['tabler:download', /import/],
  ['tabler:transfer', /convert|move/],
  ['tabler:plus', /create|add/],
  ['tabler:pencil', /write|update|edit|replace|save/],
  ['tabler:list', /plan|todo|goal|list/],
  ['tabler:message', /conversation|chat/],
  ['tabler:file-text', /read|get|fetch|view|note/],
  ['tabler:world', /web|browse|crawl/],
]

export function toolIconName(toolName: string): string {
  // Removes the prefix of the service's own tools.
  const name = toolName.toLowerCase().replace(/^mcp[_:]+quenzo[_:]+/, '')
  return iconWords.find(([, matches]) => matches.test(name))?.[0] ?? 'tabler:tool'
}

export function prettifyToolName(toolName: string): string {
  const words = toolName
    .replace(/Tool$/, '')
    .replace(/-tool$/, '')
    .replace(/[A-Z]/g, ' $&')
    .trim()
    .replaceAll(/[-_]/g, ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

const longestSummary = 80

/** Summarises a tool call in one line. */
export function toolCallSummary(args: unknown, result?: unknown): string {
  const text =
    firstWords(args, ['query', 'keyword', 'q', 'title', 'name', 'url', 'content', 'text', 'id']) ??
    firstWords(result, ['title', 'message', 'summary']) ??
    compactJson(args ?? {})
  return text.length > longestSummary ? `${startOfText(text, longestSummary)}…` : text
}

function firstWords(value: unknown, members: readonly string[]): string | undefined {
  const record: Record<string, unknown> = typeof value === 'object' && value !== null ? { ...value } : {}
  for (const member of members) {
    const word = record[member]
    if (typeof word === 'number') return String(word)
    if (typeof word === 'string' && word.trim()) return word.trim()
  }
  return undefined
}

function compactJson(value: unknown): string {
  const text = toJson(value)
  return !text || text === '{}' ? '…' : text
}

function toJson(value: unknown, space?: number): string | undefined {
  try {
    return JSON.stringify(value, null, space)
  } catch {
    return undefined
  }
}

/** Returns the first lines of a tool's input or result. */
export function toolDetailLines(value: unknown): string[] {
  if (value === undefined || value === null) return []
  if (typeof value === 'string') return value.split('\n').slice(0, 6)
  return (toJson(value, 2) ?? String(value)).split('\n').slice(0, 12)
}
