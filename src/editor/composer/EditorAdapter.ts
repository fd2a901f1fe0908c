import type { ComposerFile } from '../../attachments/ComposerFile.ts'

/** How a composer reads and changes the text of its editor. */
export interface EditorAdapter {
  /** The text as Markdown. */
  getValue: () => string
  setValue: (markdown: string) => void
  /** Puts a text at the caret. With `isTag`, one that is exactly one hashtag becomes a tag. */
  insertValue: (text: string, isTag?: boolean) => void
  /** Puts Markdown before the text. Whoever writes there goes on where they are. */
  prependValue: (markdown: string) => void
  /** Shows stored files in the text, at the caret. */
  insertFiles: (files: readonly ComposerFile[]) => void
  focus: () => void
}
