const sections = [
  'A paragraph with **bold** and *soft* words, `code`, a [link](https://example.org) and enough text to fill some lines, as answers of models have it.',
  '- one thing\n- another thing, with more words\n  - and a part of it\n- the last thing',
  '```js\nfor (const word of words) {\n  console.log(word.toUpperCase())\n}\n```',
  '| plant | sown | place |\n|---|---|---|\n| tomato | May | the warm wall |\n| bean | June | beside the shed |',
  '> A quotation that takes up\n> two lines.',
  '1. first\n2. second\n3. third',
]

/** Milliseconds that a long answer takes. */
const duration = 5000

/** Mixed Markdown of about this many characters. */
export function* longAnswer(length: number) {
  let text = ''
  for (let index = 0; text.length < length; index++) {
    const heading = index % sections.length === 0 ? `## Section ${index / sections.length + 1}\n\n` : ''
    text += `${heading}${sections[index % sections.length]}\n\n`
  }
  const step = Math.ceil(text.length / (duration / 20))
  for (let at = 0; at < text.length; at += step)
    yield { delta: { content: text.slice(at, at + step) }, pause: 20 }
}
