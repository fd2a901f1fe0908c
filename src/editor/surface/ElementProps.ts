import type { RenderElementProps, TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { ReactNode } from 'react'

/** What the component of an element receives. It spreads `attributes` on its outermost element and shows `children`. */
export interface ElementProps<Element extends TElement = TElement> {
  editor: PlateEditor
  element: Element
  attributes: RenderElementProps['attributes']
  children: ReactNode
}
