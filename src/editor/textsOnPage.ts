/** What the page can ask of an editor on it. */
interface TextOnPage {
  /**
   * Puts the caret before the text of a block, or behind all text. An editor that is not told takes the caret back when
   * it is drawn the next time. Answers where that is on the page.
   */
  select: (block?: Element) => Range | undefined
  /** Shows all of a long note, whose middle otherwise comes when there is time. */
  readAll: () => void
}

/** By the element that people write in. */
export const textsOnPage = new WeakMap<Element, TextOnPage>()
