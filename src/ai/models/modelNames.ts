import type { ChatModelOption } from '../../contracts/ai/models.ts'

/** Formats the last part of a model's id as a name. */
export function formatModelName(name: string): string {
  const trimmed = name.trim()
  const last = trimmed.split('/').findLast(Boolean) ?? trimmed
  return last
    .replace(/[-_]+/g, ' ')
    .replace(/\bpro\b/gi, 'PRO')
    .replace(/\s+/g, ' ')
    .trim()
}

const providerDisplayNames = new Map([
  ['siliconflow', { zh: '硅基流动', en: 'SiliconFlow' }],
  ['openrouter', { zh: 'OpenRouter', en: 'OpenRouter' }],
  ['deepseek', { zh: 'DeepSeek', en: 'DeepSeek' }],
  ['openai', { zh: 'OpenAI', en: 'OpenAI' }],
  ['anthropic', { zh: 'Anthropic', en: 'Anthropic' }],
  ['google', { zh: 'Google', en: 'Google' }],
  ['ollama', { zh: 'Ollama', en: 'Ollama' }],
  ['grok', { zh: 'Grok', en: 'Grok' }],
])

export const providerDisplayName = (provider: string | undefined, fallback: string, isChinese: boolean) =>
  providerDisplayNames.get(provider?.toLowerCase() ?? '')?.[isChinese ? 'zh' : 'en'] ?? fallback

/** Whose models these are. Who has two accounts at a provider also sees the name of each. */
export function accountName(
  { provider, label }: ChatModelOption,
  models: readonly ChatModelOption[],
  isChinese: boolean,
): string {
  const name = providerDisplayName(provider, label, isChinese)
  const isOnlyOne = models.every((other) => other.provider !== provider || other.label === label)
  if (isOnlyOne) return name
  return label.startsWith(name) ? label : `${name} (${label})`
}
