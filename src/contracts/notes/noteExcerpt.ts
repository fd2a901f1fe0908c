import { withoutHiddenText } from './hiddenText.ts'
import { plainText } from './plainText.ts'
import { wordsIn } from './wordsIn.ts'

/** Stands for what an excerpt leaves out. */
interface ExcerptLabels {
  code: string
  picture: string
}

const chinese: ExcerptLabels = { code: '代码片段', picture: '图片' }

const standIn = (label: string) => ` [${label}] `

/** The text of a note in one line, without markup. */
export const plainExcerpt = (content: string, { code, picture }: ExcerptLabels = chinese): string =>
  plainText(withoutHiddenText(content).replace(/```[\s\S]*?```/g, standIn(code)), standIn(picture))

/** The length of a note: Chinese and Japanese characters, and words of other scripts. */
export function countWords(content: string): number {
  const { characters, words } = wordsIn(plainExcerpt(content))
  return characters + words
}
