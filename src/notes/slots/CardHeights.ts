import { createListeners } from '../../platform/createListeners.ts'
import type { CardSize } from './placeCards.ts'

/** Pixels, for a card that has never been mounted. */
const estimatedHeight = 200
/** A note can be in several lists with different columns. */
const maxWidths = 4

/** Browsers round widths. */
const hasWidth = (size: CardSize, width: number) => Math.abs(size.width - width) < 1

interface ObservedCard {
  size: CardSize
  onGrowth: (size: CardSize, growth: number) => void
}

/**
 * Caches the sizes of cards after they unmount: a list has the same length when people return to it, and no card is
 * mounted only to be measured.
 */
export class CardHeights {
  /** By note id, the most recent width first. */
  readonly #sizes = new Map<string, CardSize[]>()
  readonly #observed = new Map<Element, ObservedCard>()
  /** Mounted, but not yet measured. */
  readonly #mounted = new Set<HTMLElement>()
  readonly #listeners = createListeners()
  readonly subscribe = this.#listeners.subscribe
  #observer: ResizeObserver | undefined
  #version = 0

  /** Increases whenever the size of a card changes. */
  readonly version = () => this.#version

  /**
   * The size of a card at this width. The object is updated in place from now on: looking up ten thousand sizes after
   * each change would block scrolling.
   */
  of(noteId: string, width: number): CardSize {
    const sizes = this.#sizes.get(noteId) ?? []
    for (const size of sizes) if (hasWidth(size, width)) return size
    const other = sizes.find(({ isMeasured }) => isMeasured)
    // Text keeps its area at another width; the frame, images and short lines keep their height. This is in between.
    const height = other ? Math.round(other.height * Math.sqrt(other.width / width)) : estimatedHeight
    const size = { width, height, isMeasured: false }
    // Estimates are cached too, or the scroll position would show other notes on return. They are evicted first, since
    // resizing a window produces a hundred widths.
    const evicted =
      sizes.length < maxWidths ? undefined : (sizes.find(({ isMeasured }) => !isMeasured) ?? sizes.at(-1))
    this.#sizes.set(noteId, [size, ...sizes.filter((cached) => cached !== evicted)])
    return size
  }

  /** Measures a card with `measureMounted` and whenever it is resized. Returns a cleanup function. */
  observe(element: HTMLElement, card: ObservedCard): () => void {
    this.#observed.set(element, card)
    this.#mounted.add(element)
    this.#observer ??= new ResizeObserver((entries) => this.#measure(entries))
    this.#observer.observe(element)
    return () => {
      this.#observer?.unobserve(element)
      this.#observed.delete(element)
      this.#mounted.delete(element)
    }
  }

  /**
   * Measures new cards before they are painted: later, the cards below would visibly move. One at a time, the browser
   * would lay out the page for each of them, since the next card's icons are inserted after the last one is measured.
   */
  measureMounted() {
    if (this.#mounted.size === 0) return
    const entries = [...this.#mounted].map((target) => ({
      target,
      contentRect: target.getBoundingClientRect(),
    }))
    this.#mounted.clear()
    this.#measure(entries)
  }

  #measure(entries: Pick<ResizeObserverEntry, 'target' | 'contentRect'>[]) {
    const before = this.#version
    for (const { target, contentRect } of entries) {
      const { size, onGrowth } = this.#observed.get(target) ?? {}
      const height = Math.round(contentRect.height)
      // A height of 0 means hidden, not empty. Another width means that the window was resized: a new size follows.
      if (!size || height === 0 || !hasWidth(size, contentRect.width)) continue
      size.isMeasured = true
      const growth = height - size.height
      if (growth === 0) continue
      size.height = height
      onGrowth?.(size, growth)
      this.#version += 1
    }
    if (this.#version !== before) this.#listeners.notify()
  }
}

export const cardHeights = new CardHeights()
