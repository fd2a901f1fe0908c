import type { AiProviderCatalogEntry } from '../../../src/contracts/ai/models.ts'

/** The providers that people can choose, in the order in which they are offered. */
export const providers: readonly AiProviderCatalogEntry[] = [
  { id: 'openai', label: 'OpenAI' },
  { id: 'openrouter', label: 'OpenRouter', oauth: 'openrouter' },
  { id: 'siliconflow', label: 'SiliconFlow' },
  { id: 'deepseek', label: 'DeepSeek' },
  { id: 'ollama', label: 'Ollama', keyless: true },
  { id: 'huggingface', label: 'Hugging Face' },
  { id: 'custom', label: 'Custom', requiresBaseURL: true },
]

/**
 * Where the interface of each provider lies, of models and of web search, unless a connection names another address. Tests
 * put stand-ins here.
 */
export const providerAddresses: Record<string, string> = {
  openai: 'https://api.openai.com/v1',
  openrouter: 'https://openrouter.ai/api/v1',
  siliconflow: 'https://api.siliconflow.cn/v1',
  deepseek: 'https://api.deepseek.com/v1',
  ollama: 'http://localhost:11434/v1',
  huggingface: 'https://router.huggingface.co/v1',
  tavily: 'https://api.tavily.com',
  exa: 'https://api.exa.ai',
  brave: 'https://api.search.brave.com/res/v1',
  serpapi: 'https://serpapi.com',
}
