/** Where the interface of each provider lies, unless a connection names another address. */
export const providerAddresses: Readonly<Record<string, string>> = {
  openai: 'https://api.openai.com/v1',
  openrouter: 'https://openrouter.ai/api/v1',
  siliconflow: 'https://api.siliconflow.cn/v1',
  deepseek: 'https://api.deepseek.com/v1',
  ollama: 'http://localhost:11434/v1',
  huggingface: 'https://router.huggingface.co/v1',
}
