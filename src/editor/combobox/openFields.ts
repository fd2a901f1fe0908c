import type { SlateEditor, TElement } from 'platejs'

interface OpenField {
  element: TElement
  value: string
}

/** The field that stands open in an editor, and what it holds. An editor that closes saves after the page has lost both. */
export const openFields = new WeakMap<SlateEditor, OpenField>()
