import { withoutCheckMarks } from './answerElements.tsx'

/** Wraps each word of a streaming block in an element, which fades in. Existing words keep theirs and don't move. */
export const drawWords = (text: string) =>
  withoutCheckMarks(text)
    .split(/(?<=\s)(?=\S)/)
    .map((word, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: words never move
      <span key={index} className="new-word">
        {word}
      </span>
    ))
