import type { AiTool } from '../../../src/contracts/ai/tools.ts'

/** What every model is told before a conversation, with the tool that the user has chosen for this question. */
export function systemPrompt(today: string, chosen?: AiTool): string {
  const lines = [
    'You are the assistant of Quenzo, an application in which people write and organise notes.',
    'Answer in the language of the question, in Markdown, and as briefly as the question allows.',
    `Where the user is, today is ${today}.`,
  ]
  if (chosen) lines.push(`For this question the user has chosen the tool "${chosen.name}":\n${chosen.prompt}`)
  return lines.join('\n')
}
