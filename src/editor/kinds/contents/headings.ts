import { ElementApi, NodeApi, type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { useSyncExternalStore } from 'react'
import { isBox } from '../../document/siblings.ts'
import { watchEditor } from '../../surface/selectionState.ts'

export interface Heading {
  id: string
  depth: number
  path: Path
  title: string
  type: string
}

interface Found {
  children: TElement[]
  headings: Heading[]
}

const foundIn = new WeakMap<SlateEditor, Found>()
const none: Heading[] = []

/** The headings of a note that are not empty. The same array is returned until one of them changes. */
export function headingsOf(editor: SlateEditor): Heading[] {
  const { children } = editor
  const known = foundIn.get(editor)
  if (known?.children === children) return known.headings
  const headings = headingsIn(children, [])
  const isSame = known?.headings.length === headings.length && known.headings.every(isLike(headings))
  foundIn.set(editor, { children, headings: isSame ? known.headings : headings })
  return isSame ? known.headings : headings
}

const isLike = (headings: Heading[]) => (one: Heading, index: number) => {
  const other = headings[index]
  return (
    one.id === other?.id &&
    one.title === other.title &&
    one.type === other.type &&
    PathApi.equals(one.path, other.path)
  )
}

const headingsIn = (blocks: TElement['children'], parent: Path): Heading[] =>
  blocks.flatMap((block, index) => {
    if (!ElementApi.isElement(block)) return []
    const path = [...parent, index]
    return isBox(block) ? headingsIn(block.children, path) : (headingOf(block, path) ?? [])
  })

function headingOf(block: TElement, path: Path): Heading | undefined {
  const depth = Number(/^h([1-6])$/.exec(block.type)?.[1] ?? 0)
  const title = depth > 0 ? NodeApi.string(block).trim() : ''
  return title ? { id: String(block.id), depth, path, title, type: block.type } : undefined
}

/** Re-renders the component when a heading changes, and not at other keys. */
export const useHeadings = (editor: SlateEditor): Heading[] =>
  useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => headingsOf(editor),
    () => none,
  )
