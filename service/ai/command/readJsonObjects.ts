/** An object without others inside. Its texts may contain braces. */
const objects = /\{(?:[^{}"]|"(?:[^"\\]|\\.)*")*\}/g
const texts = /"(?:[^"\\]|\\.)*"/g

/** The JSON objects in a growing answer, each as soon as it is complete. What stands around them is left out. */
export async function* readJsonObjects(
  words: AsyncIterable<string>,
): AsyncGenerator<Record<string, unknown>> {
  let text = ''
  for await (const piece of words) {
    text += piece
    if (!piece.includes('}')) continue
    for (const [source] of text.matchAll(objects)) {
      text = text.slice(text.indexOf(source) + source.length)
      const value = parse(source)
      if (value) yield value
    }
  }
}

function parse(source: string): Record<string, unknown> | undefined {
  // Small models write line breaks as they are, which JSON has only between its texts.
  const escaped = source.replace(texts, (text) => text.replaceAll('\n', '\\n'))
  try {
    return JSON.parse(escaped)
  } catch {
    return undefined
  }
}
