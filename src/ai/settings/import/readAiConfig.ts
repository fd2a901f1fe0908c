/** An AI configuration from a link. Missing values are empty strings. */
export interface AiConfigImport {
  baseUrl: string
  apiKey: string
  llmModel: string
  embeddingModel: string
  embeddingDimensions: string
}

/** Parses the URL parameter, which is Base64-encoded JSON. Throws if it is invalid. */
export function readAiConfig(parameter: string): AiConfigImport {
  // URL decoding turns plus signs into spaces.
  const value: unknown = JSON.parse(atob(parameter.replaceAll(' ', '+')))
  if (typeof value !== 'object' || value === null) throw new TypeError('No configuration')
  const given = new Map<string, unknown>(Object.entries(value))
  const textOf = (member: keyof AiConfigImport) => String(given.get(member) ?? '').trim()
  return {
    baseUrl: textOf('baseUrl'),
    apiKey: textOf('apiKey'),
    llmModel: textOf('llmModel'),
    embeddingModel: textOf('embeddingModel'),
    embeddingDimensions: textOf('embeddingDimensions'),
  }
}
