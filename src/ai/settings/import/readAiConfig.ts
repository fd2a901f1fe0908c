/** An AI setup that a link carries. What it lacks is empty. */
export interface AiConfigImport {
  baseUrl: string
  apiKey: string
  llmModel: string
  embeddingModel: string
  embeddingDimensions: string
}

/** Reads the parameter of a link: JSON in Base64. Throws if it is something else. */
export function readAiConfig(parameter: string): AiConfigImport {
  // Addresses turn a plus sign into a space.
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
