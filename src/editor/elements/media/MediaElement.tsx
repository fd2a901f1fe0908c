/*
 * Frames media content passed in as shown, adding width, alignment and a caption if there is one.
 * The figure cannot be edited, and the editor's children stay outside it.
 */
import type { CSSProperties, ReactNode } from 'react'
import { captionText } from '../../captionText.ts'
import type { Media } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'

/**
 * The automatic margin takes up the free width: after the figure for left, before it for right.
 * Another or a missing alignment finds no entry and adds no margin.
 */
const margins: Record<string, CSSProperties> = {
  left: { marginInline: '0 auto' },
  right: { marginInline: 'auto 0' },
}

/** The frame of whatever is shown but not written: its size, its place and its caption. */
export function MediaElement({
  editor,
  attributes,
  element,
  children,
  shown,
}: ElementProps<Media> & { shown: ReactNode }) {
  const isSelected = useIsSelected(editor, element)
  const caption = captionText(element.caption)
  return (
    <div {...attributes}>
      <figure
        contentEditable={false}
        className="media"
        data-selected={isSelected || undefined}
        style={{ width: element.width, ...margins[element.align ?? ''] }}
      >
        {shown}
        {caption && <figcaption>{caption}</figcaption>}
      </figure>
      {children}
    </div>
  )
}
