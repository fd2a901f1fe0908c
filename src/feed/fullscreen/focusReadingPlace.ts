import { focusText } from '../../editor/focusLastEditor.ts'
import { beginsBelow } from './beginsBelow.ts'
import { findScrollRegion } from './headingElements.ts'

/**
 * Puts the caret where the reader is. From the beginning or the end of a long text, the first letter would take them
 * away from what they want to change.
 */
export function focusReadingPlace() {
  const region = findScrollRegion()
  const text = region?.querySelector<HTMLElement>('[data-slate-editor][contenteditable="true"]')
  if (!region || !text) return
  const { top } = region.getBoundingClientRect()
  const blocks = [...text.querySelectorAll('[data-block-id]')]
  focusText(text, blocks.find((block) => beginsBelow(block, top)) ?? blocks.at(-1))
}
