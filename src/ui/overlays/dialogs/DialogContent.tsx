import type { DialogOptions } from '../../../stores/DialogStore.ts'

/** A dialog's content is an element, or a component that needs nothing. */
export function DialogContent({ content: Content }: Pick<DialogOptions, 'content'>) {
  return typeof Content === 'function' ? <Content /> : Content
}
