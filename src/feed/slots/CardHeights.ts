import type { CardSize } from './placeCards.ts'

/** Of a card that nobody has seen yet, in pixels. */
const guess = 200
/** A note stands in several lists, each with columns of its own. */
const widthsKept = 4

/** Browsers round widths. */
const fits = (size: CardSize, width: number) => Math.abs(size.width - width) < 1

interface Watched {
  size: CardSize
  grown: (size: CardSize, growth: number) => void
}

/**
 * How large the cards were when they were last on screen. It outlives them: a list that people come back to is as long
 * as they left it, and nothing far away is drawn only to be measured.
 */
export class CardHeights {
  /** By the notes' ids, the newest first. */
  readonly #sizes = new Map<string, CardSize[]>()
  readonly #watched = new Map<Element, Watched>()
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

  /**
   * The size of a card of this width, which follows the card from now on: to look up ten thousand of them whenever one
   * changes would hold up the scrolling.
   */
  of(noteId: string, width: number): CardSize {
    const sizes = this.#sizes.get(noteId) ?? []
    for (const size of sizes) if (fits(size, width)) return size
    const other = sizes.find(({ isMeasured }) => isMeasured)
    // In another width its text takes the same area, and its frame, pictures and short lines the same height.
    const height = other ? Math.round(other.height * Math.sqrt(other.width / width)) : guess
    const size = { width, height, isMeasured: false }
    // Guesses stay too, or who comes back to a list finds other notes at their place. But they are the first to go: a
    // window that is being dragged has a hundred widths.
    const dropped =
      sizes.length < widthsKept ? undefined : (sizes.find(({ isMeasured }) => !isMeasured) ?? sizes.at(-1))
    this.#sizes.set(noteId, [size, ...sizes.filter((known) => known !== dropped)])
    return size
  }

  /** Measures a card, now and whenever it changes. Answers the function that ends this. */
  watch(card: HTMLElement, watched: Watched): () => void {
    this.#watched.set(card, watched)
    // Not later: it would push the others to their places under the eyes of its reader.
    this.#keep([{ target: card, contentRect: card.getBoundingClientRect() }])
    this.#observer ??= new ResizeObserver((entries) => this.#keep(entries))
    this.#observer.observe(card)
    return () => {
      this.#observer?.unobserve(card)
      this.#watched.delete(card)
    }
  }

  #keep(entries: Pick<ResizeObserverEntry, 'target' | 'contentRect'>[]) {
    const before = this.#version
    for (const { target, contentRect } of entries) {
      const { size, grown } = this.#watched.get(target) ?? {}
      const height = Math.round(contentRect.height)
      // Without a height it is hidden, not empty. In a window that has just changed it gets another size next.
      if (!size || height === 0 || !fits(size, contentRect.width)) continue
      size.isMeasured = true
      const growth = height - size.height
      if (growth === 0) continue
      size.height = height
      grown?.(size, growth)
      this.#version += 1
    }
    if (this.#version !== before) for (const changed of this.#listeners) changed()
  }
}

export const cardHeights = new CardHeights()
