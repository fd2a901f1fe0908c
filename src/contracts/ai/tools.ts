/** A tool that the user can choose for one question: a prompt, or the drawing of a picture. */
export interface AiTool {
  id: string
  source: 'builtin' | 'custom'
  action: 'prompt' | 'imageGeneration'
  name: string
  description?: string | null
  icon: string
  prompt: string
  author?: string | null
}

export type AiToolForm = Pick<AiTool, 'name' | 'icon' | 'prompt'> & { description: string }

export interface AiToolCatalog {
  builtin: AiTool[]
  custom: AiTool[]
}
