import { createElement, Fragment, type MouseEvent, type ReactNode, use } from 'react'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { navigate } from '../../transport/navigate.ts'
import type { MathPlugins } from '../math/loadMathPlugins.ts'
import { NoteActions } from '../NoteActions.ts'
import { splitHashtags } from '../text/hashtags.ts'
import { keyed } from './keyed.ts'
import { markdownElements } from './markdownElements.tsx'
import { noteElements } from './noteElements.tsx'
import { hiddenElements, plainElements, plainProperties } from './plainElements.ts'
import type { ElementReaders, Place, Read } from './Reading.ts'
import { isBetweenBlocks, readBlocks } from './readBlocks.tsx'

const allElements: ElementReaders = { ...markdownElements, ...noteElements }
const childless = new Set(['br', 'hr', 'wbr'])

// Nothing runs or loads in a document without a window.
const inert = document.implementation.createHTMLDocument('')

function readNodes(nodes: Iterable<Node>, place: Place): ReactNode {
  const shown = Array.from(nodes, (node) => readNode(node, place))
  // Most elements hold one text. React gives it a node of its own when it stands in a list.
  return shown.length === 1 ? shown[0] : keyed(shown)
}

function readNode(node: Node, place: Place): ReactNode {
  if (node instanceof Text) {
    if (isBetweenBlocks(node)) return null
    return place.hasTags && node.data.includes('#') ? <TagText text={node.data} /> : node.data
  }
  // Drawings and formulas of HTML are elements of another kind.
  if (!(node instanceof HTMLElement) || hiddenElements.has(node.localName)) return null
  const read: Read = (nodes, change) => readNodes(nodes, change ? { ...place, ...change } : place)
  const name = node.localName
  const reader = Object.hasOwn(place.readers, name) ? place.readers[name] : undefined
  if (reader) return reader(node, read, place)
  if (!plainElements.has(name)) return read(node.childNodes)
  const properties = plainProperties(node)
  return childless.has(name)
    ? createElement(name, properties)
    : createElement(name, properties, read(node.childNodes))
}

/**
 * Makes of a note's HTML what is shown. Only what is known here gets onto the page: a text of a stranger may hold
 * anything, and does not become safe by taking out what is known to be dangerous.
 */
export function readHtml(html: string, typeset?: MathPlugins['typeset'], readers = allElements): ReactNode[] {
  const note = inert.createElement('div')
  note.innerHTML = html
  const place: Place = { hasTags: false, isInLink: false, note, typeset, readers }
  return readBlocks(note.childNodes, (nodes, change) => readNodes(nodes, { ...place, ...change }))
}

/** A text whose hashtags lead to the notes that have them. */
export const TagText = ({ text }: { text: string }) =>
  splitHashtags(text).map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a text never changes
    <Fragment key={index}>{'type' in part ? <Tag path={part.path} /> : part.text}</Fragment>
  ))

function Tag({ path }: { path: string }) {
  const { areTagsInert } = use(NoteActions)
  const address = `/all?searchText=${encodeURIComponent(`#${path}`)}`
  const tag = <span className="quenzo-tag">{`#${path}`}</span>
  if (areTagsInert) return tag

  const open = (event: MouseEvent) => {
    event.stopPropagation()
    if (event.ctrlKey || event.metaKey || event.shiftKey) return
    event.preventDefault()
    navigate(address)
    // Where the list is on screen already, the address alone would not make it ask again.
    RootStore.Get(QuenzoStore).forceQuery += 1
  }
  return (
    <a className="note-tag" href={address} draggable={false} onClick={open}>
      {tag}
    </a>
  )
}
