import type { ReactNode } from 'react'
import type { MathPlugins } from '../math/mathPlugins.ts'

/** What an element's rendering depends on besides the element. */
export interface RenderContext {
  /** Hashtags are links. */
  hasTags: boolean
  isInLink: boolean
  /** The root of the whole note. */
  note: HTMLElement
  typeset?: MathPlugins['typeset']
  renderers: ElementRenderers
  /** Draws text outside of code and formulas. Without it, text is drawn as it is. */
  drawText?: (text: string) => ReactNode
}

/** Renders DOM nodes of the note in the same context, or in a changed one. */
export type RenderNodes = (nodes: Iterable<Node>, change?: Partial<RenderContext>) => ReactNode

export type ElementRenderer = (element: HTMLElement, render: RenderNodes, context: RenderContext) => ReactNode

/** By tag name. */
export type ElementRenderers = Record<string, ElementRenderer>
