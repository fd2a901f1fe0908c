import { deviceStorage } from '../../platform/deviceStorage.ts'

export interface CodexChoice {
  model?: string
  reasoningEffort?: string
  /** How soon it answers. Null for the usual tier. */
  serviceTier: string | null
}

/** How Codex answers, as it was chosen on this computer. What was never chosen is left to Codex. */
export function readCodexChoice(): CodexChoice {
  const model = readStoredString('selectedCodexModel')
  const reasoningEffort = readStoredString('selectedCodexReasoningEffort')
  return {
    ...(model && { model }),
    ...(reasoningEffort && { reasoningEffort }),
    serviceTier: readStoredString('selectedCodexServiceTier') || null,
  }
}

function readStoredString(key: string): string {
  try {
    const value: unknown = JSON.parse(deviceStorage.get(key) ?? '')
    return typeof value === 'string' ? value : ''
  } catch {
    return ''
  }
}
