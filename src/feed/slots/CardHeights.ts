/** Of a card that nobody has seen yet, in pixels. */
const guess = 200

interface Size {
  width: number
  height: number
}

/**
 * How large the cards were when they were last on screen. It outlives them: a list that people come back to is as long
 * as they left it, and nothing far away is drawn only to be measured.
 */
export class CardHeights {
  readonly #sizes = new Map<string, Size>()
  readonly #noteIds = new WeakMap<Element, string>()
  readonly #listeners = new Set<() => void>()
  #observer: ResizeObserver | undefined
  #version = 0

  readonly subscribe = (changed: () => void) => {
    this.#listeners.add(changed)
    return () => {
      this.#listeners.delete(changed)
    }
  }

  /** Another number whenever a card has another size than before. */
  readonly version = () => this.#version

  /** How high a card of this width is. In another one its text took the same area, more or less. */
  of(noteId: string, width: number): number {
    const size = this.#sizes.get(noteId)
    if (!size) return guess
    // Browsers round widths.
    const isSame = width <= 0 || Math.abs(size.width - width) < 1
    return isSame ? size.height : Math.round((size.height * size.width) / width)
  }

  /** Follows the size of a card. Answers the function that ends this. */
  watch(card: HTMLElement, noteId: string): () => void {
    this.#noteIds.set(card, noteId)
    // A new one would push the others to their places under the eyes of its reader. For the rest it would be a waste:
    // to ask has the page laid out once more.
    if (!this.#sizes.has(noteId)) this.#keep([{ target: card, contentRect: card.getBoundingClientRect() }])
    this.#observer ??= new ResizeObserver((entries) => this.#keep(entries))
    this.#observer.observe(card)
    return () => this.#observer?.unobserve(card)
  }

  #keep(entries: Pick<ResizeObserverEntry, 'target' | 'contentRect'>[]) {
    const before = this.#version
    for (const { target, contentRect } of entries) {
      const noteId = this.#noteIds.get(target)
      const [width, height] = [Math.round(contentRect.width), Math.round(contentRect.height)]
      // Without a height it is hidden, not empty.
      if (noteId === undefined || height === 0) continue
      const known = this.#sizes.get(noteId)
      if (known?.width === width && known.height === height) continue
      this.#sizes.set(noteId, { width, height })
      this.#version += 1
    }
    if (this.#version !== before) for (const changed of this.#listeners) changed()
  }
}

export const cardHeights = new CardHeights()
