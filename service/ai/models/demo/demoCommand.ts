import { toolRequest } from '../commandPrompt.ts'

/** The demo model's answer to a command on a note's text: always the same changes to the same words. */
export function demoCommand(rules: string, message: string): string {
  const request =
    message
      .split(/<\/\w+>/)
      .at(-1)
      ?.trim() ?? ''
  const selection = /<Selection>\n([\s\S]*)\n<\/Selection>/.exec(message)?.[1] ?? ''
  const cells = numbered(message, 'Cell')
  const edited = () =>
    cells.length > 0
      ? cells.map(([cell, text]) => JSON.stringify({ cell, content: edit(text, request) })).join('\n')
      : selection.replace(/^.*\S.*$/gm, (line) => edit(line, request))
  const comments = () =>
    numbered(message, 'Line')
      .slice(0, 3)
      .map(([line, text]) => {
        const passage = text.replace(/^\W+/, '').split(/(?<=[.!?。！？])/)[0]
        return JSON.stringify({ line, passage, comment: 'A demo model has nothing to say about this.' })
      })
      .join('\n')

  if (rules.includes(toolRequest)) {
    if (/comment|评论/i.test(request)) return `comment\n${comments()}`
    return selection || cells.length > 0 ? `edit\n${edited()}` : `generate\n${written(request)}`
  }
  if (rules.includes('for each comment')) return comments()
  return rules.includes('changed selection') || rules.includes('for each cell') ? edited() : written(request)
}

const written = (request: string) =>
  `A **demo model** has written this, because somebody asked: "${request.replace(/\s+/g, ' ').slice(0, 80)}".`

const numbered = (message: string, name: string) =>
  [...message.matchAll(new RegExp(`<${name} number="(\\d+)">\\n([\\s\\S]*?)\\n</${name}>`, 'g'))].map(
    ([, number, text = '']) => [Number(number), text] as const,
  )

const misspelled: Record<string, string> = {
  teh: 'the',
  recieve: 'receive',
  adress: 'address',
  alot: 'a lot',
}

function edit(line: string, request: string): string {
  if (/spelling/i.test(request)) return line.replace(/\w+/g, (word) => misspelled[word] ?? word)
  if (/emoji/i.test(request)) return `${line} ✨`
  if (/longer/i.test(request)) return `${line} There is more to say about it.`
  if (/shorter/i.test(request)) return line.replace(/\s+\S+\s*$/, '')
  return line.replace(/(\w+)(\W*)$/, 'better $1$2')
}
