/** What the page offers to the script that drives it. */
export interface BenchPage {
  /** Answers after how many milliseconds the note stood there with its caret. */
  open(markdown: string): Promise<number>
  /** Settles when the editor has read the note to its end. */
  whole(): Promise<void>
  /** Puts the caret behind a paragraph, this share of the note down. */
  placeCaret(share: number): Promise<void>
  /** The lengths of all tasks since the last call that kept the page from answering for more than 50 ms. */
  takeLongTasks(): number[]
}

declare global {
  interface Window {
    bench?: BenchPage
  }
}
