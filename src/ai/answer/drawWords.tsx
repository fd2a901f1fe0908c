import { withoutCheckMarks } from './answerElements.tsx'

/** Words of a growing block appear one by one. Those that stand already keep their elements, and stay still. */
export const drawWords = (text: string) =>
  withoutCheckMarks(text)
    .split(/(?<=\s)(?=\S)/)
    .map((word, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: words never move
      <span key={index} className="new-word">
        {word}
      </span>
    ))
