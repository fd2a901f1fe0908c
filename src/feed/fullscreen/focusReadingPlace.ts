import { focusText } from '../../editor/focusLastEditor.ts'

const region = '[data-fullscreen-editor] [data-editor-scroll-region]'

/**
 * Puts the caret where the reader is. From the beginning or the end of a long text, the first letter would take them
 * away from what they want to change.
 */
export function focusReadingPlace() {
  const page = document.querySelector(region)
  const text = page?.querySelector<HTMLElement>('[data-slate-editor][contenteditable="true"]')
  if (!page || !text) return
  const { top } = page.getBoundingClientRect()
  const blocks = [...text.querySelectorAll('[data-block-id]')]
  const inSight = blocks.find((block) => block.getBoundingClientRect().top >= top) ?? blocks.at(-1)
  focusText(text, inSight)
}
