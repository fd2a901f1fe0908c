/** A piece of an answer, or of the thoughts before it. */
export interface Said {
  type: 'text' | 'reasoning'
  text: string
}

const [opening, closing] = ['<think>', '</think>']

/** Some models think aloud between tags at the beginning of their answer. A tag may arrive in pieces. */
export function splitThoughts() {
  let state: 'beginning' | 'thinking' | 'answering' = 'beginning'
  let held = ''

  function* add(text: string): Generator<Said> {
    held += text
    if (state === 'beginning') {
      const start = held.trimStart()
      if (start.length < opening.length && opening.startsWith(start)) return
      state = start.startsWith(opening) ? 'thinking' : 'answering'
      if (state === 'thinking') held = start.slice(opening.length)
    }
    if (state === 'thinking') {
      const end = held.indexOf(closing)
      if (end < 0) {
        // The tag may have begun.
        const safe = held.length - closing.length + 1
        if (safe <= 0) return
        yield { type: 'reasoning', text: held.slice(0, safe) }
        held = held.slice(safe)
        return
      }
      if (end > 0) yield { type: 'reasoning', text: held.slice(0, end) }
      held = held.slice(end + closing.length).trimStart()
      state = 'answering'
    }
    if (held) yield { type: 'text', text: held }
    held = ''
  }

  function* end(): Generator<Said> {
    if (held) yield { type: state === 'thinking' ? 'reasoning' : 'text', text: held }
    held = ''
  }
  return { add, end }
}
