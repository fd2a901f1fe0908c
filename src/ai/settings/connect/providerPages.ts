interface ProviderPage {
  url: string
  /** What the page offers. */
  action: 'key' | 'download'
}

/** The pages to create an API key or to download the program that runs models. */
export const providerConsoleLinks: Partial<Record<string, ProviderPage>> = {
  openai: { url: 'https://platform.openai.com/api-keys', action: 'key' },
  openrouter: { url: 'https://openrouter.ai/settings/keys', action: 'key' },
  siliconflow: { url: 'https://cloud.siliconflow.cn/account/ak', action: 'key' },
  deepseek: { url: 'https://platform.deepseek.com/api_keys', action: 'key' },
  huggingface: { url: 'https://huggingface.co/settings/tokens', action: 'key' },
  ollama: { url: 'https://ollama.com/download', action: 'download' },
}

export const labelOfPage = ({ action }: ProviderPage) =>
  action === 'download' ? 'ai-download-provider' : 'ai-get-api-key'
