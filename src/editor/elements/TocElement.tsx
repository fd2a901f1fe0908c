import { NodeApi, type SlateEditor, type TElement } from 'platejs'
import { useSyncExternalStore } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { ElementProps } from '../surface/ElementProps.ts'
import { watchEditor } from '../toolbar/selectionState.ts'

export function TocElement({ editor, attributes, children }: ElementProps) {
  const { t } = useTranslation()
  const headings = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => headingsOf(editor),
  )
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

const depthOf = ({ type }: TElement) => Number(/^h([1-6])$/.exec(type)?.[1] ?? 0)

const known = new WeakMap<SlateEditor, { blocks: TElement[]; headings: Entry[] }>()

/** The headings of a note that are not empty. The same list as before, unless one of them has changed. */
function headingsOf(editor: SlateEditor): Entry[] {
  const blocks = editor.children
  const last = known.get(editor)
  if (last?.blocks === blocks) return last.headings
  const entries = blocks
    .filter(depthOf)
    .map((block) => ({ id: String(block.id), depth: depthOf(block), title: NodeApi.string(block).trim() }))
    .filter(({ title }) => title)
  const headings = last && areEqual(last.headings, entries) ? last.headings : entries
  known.set(editor, { blocks, headings })
  return headings
}

const areEqual = (one: Entry[], other: Entry[]) => JSON.stringify(one) === JSON.stringify(other)
