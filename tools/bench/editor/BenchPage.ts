/** The interface between the benchmark's page and its script. */
export interface BenchPage {
  /** Resolves to the milliseconds until note and caret were painted. */
  open(markdown: string): Promise<number>
  /** Resolves when the whole note has been parsed. */
  whole(): Promise<void>
  /** Places the caret before a paragraph, at this fraction of the note. */
  placeCaret(share: number): Promise<void>
  /** Puts the mascot into its corner, where it moves all the time. */
  showMascot(): void
}

declare global {
  interface Window {
    bench?: BenchPage
  }
}
