import type { RenderElementProps, TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { CSSProperties, ReactNode } from 'react'

/** The props of an element's component, which must spread `attributes` on its outermost element and render `children`. */
export interface ElementProps<Element extends TElement = TElement> {
  editor: PlateEditor
  element: Element
  attributes: Omit<RenderElementProps['attributes'], 'dir'> & { style?: CSSProperties; dir?: string }
  children: ReactNode
}
