import { startOfText } from '../contracts/startOfText.ts'

/** In characters. */
const longest = 60
const lead = 20

/** Where a text begins to differ from the former one, with some words before that. A short text stays whole. */
export function changedPart(text: string, former = ''): string {
  let same = 0
  while (same < text.length && text[same] === former[same]) same++
  const skipped = startOfText(text, Math.max(0, Math.min(same - lead, text.length - longest)))
  const rest = text.slice(skipped.length)
  const shown = skipped ? rest.replace(/^\S{1,18} /, '') : rest
  const part = startOfText(shown, longest)
  return `${skipped && '…'}${part}${part === shown ? '' : '…'}`
}
