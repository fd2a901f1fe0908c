import { emojiPrompt, tagPrompt } from '../helperPrompts.ts'

/** The demo model's answers to requests for tags and emoji. */
export function demoHelp(message: string): string | undefined {
  if (message.startsWith(emojiPrompt)) return '🌱 📌 ✨ 🎯 🧭'
  if (!message.startsWith(tagPrompt)) return undefined
  const own = message.slice(tagPrompt.length).trimStart().split('\n')[0]?.split(', ') ?? []
  const note = /<Note>\n([\s\S]*)\n<\/Note>/.exec(message)?.[1] ?? ''
  const words = [...new Set(note.match(/\p{L}{4,}/gu))].sort((a, b) => b.length - a.length)
  return [...words.slice(0, 3), ...own.slice(0, 1), 'demo idea'].join('\n')
}
