/*
 * Lists the note's non-empty headings as a table of contents, or a hint where there are none. Only
 * top-level blocks are looked at, so headings nested in other blocks do not appear.
 */
import { NodeApi, type TElement } from 'platejs'
import { useEditorSelector } from 'platejs/react'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { ElementProps } from '../surface/ElementProps.ts'

export function TocElement({ attributes, children }: ElementProps) {
  const { t } = useTranslation()
  // The selector builds a new array each time it runs. Comparing by content keeps typing in
  // ordinary paragraphs from rendering the list again.
  const headings = useEditorSelector((editor) => headingsOf(editor.children), [], { equalityFn: areEqual })
  return (
    <div {...attributes}>
      <div contentEditable={false} className="contents">
        {headings.map(({ id, depth, title }) => (
          <div key={id} data-depth={depth}>
            {title}
          </div>
        ))}
        {headings.length === 0 && t('create-heading-for-contents')}
      </div>
      {children}
    </div>
  )
}

interface Entry {
  id: string
  depth: number
  title: string
}

/**
 * "h2" gives 2 and "p" gives 0. The 0 also serves as false when `headingsOf` filters the blocks.
 */
const depthOf = ({ type }: TElement) => Number(/^h([1-6])$/.exec(type)?.[1] ?? 0)

/** The headings of a note that are not empty. */
const headingsOf = (blocks: TElement[]): Entry[] =>
  blocks
    .filter(depthOf)
    .map((block) => ({ id: String(block.id), depth: depthOf(block), title: NodeApi.string(block).trim() }))
    .filter(({ title }) => title)

const areEqual = (one: Entry[], other: Entry[]) => JSON.stringify(one) === JSON.stringify(other)
