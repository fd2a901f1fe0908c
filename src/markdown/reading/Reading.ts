import type { ReactNode } from 'react'
import type { MathPlugins } from '../math/loadMathPlugins.ts'

/** Where in a note an element stands. */
export interface Place {
  /** Hashtags lead to their notes here. */
  hasTags: boolean
  isInLink: boolean
  /** All of the note. */
  note: HTMLElement
  typeset?: MathPlugins['typeset']
  readers: ElementReaders
}

/** Makes what is shown for nodes of the note, at the same place or a changed one. */
export type Read = (nodes: Iterable<Node>, change?: Partial<Place>) => ReactNode

export type ReadElement = (element: HTMLElement, read: Read, place: Place) => ReactNode

export type ElementReaders = Record<string, ReadElement>
