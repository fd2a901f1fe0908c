import { startOfText } from '../../../contracts/startOfText.ts'

const [longestPrompt, longestDirection] = [8000, 1000]

const task =
  'Create a polished editorial illustration that complements the content below. Render no words, captions, logos, watermarks or user interface. Keep the mood and the cultural context of the content.'

/** Asks for a picture of a text. What exceeds the model's limit is cut off the text. */
export function buildIllustrationPrompt(source: string, direction = ''): string {
  const wish = startOfText(direction.trim(), longestDirection)
  const head = `${task}${wish && `\nCreative direction from the user: ${wish}`}\n\n<article-content>\n`
  const tail = '\n</article-content>'
  return head + startOfText(source.trim(), longestPrompt - head.length - tail.length) + tail
}
