import { boxTags } from '../../contracts/notes/blockTags.ts'

const boxTag = new RegExp(`^<(/?)(${boxTags.join('|')})\\b[^>]*>`, 'gm')

/** The callouts and columns that a text leaves open, the innermost last. `before` are those around its beginning. */
export function openBoxes(markdown: string, before: readonly string[] = []): string[] {
  const open = [...before]
  for (const [, isEnd, name = ''] of markdown.matchAll(boxTag)) {
    if (isEnd) open.pop()
    else open.push(name)
  }
  return open
}
