import '../copyPassage.ts'
import { createElement, Fragment, type MouseEvent, type ReactNode, use } from 'react'
import { type Direction, hasRightToLeft, ownDirection } from '../../texts/ownDirection.ts'
import { event } from '../../transport/event.ts'
import { navigate } from '../../transport/navigate.ts'
import type { MathPlugins } from '../math/mathPlugins.ts'
import { NoteActions } from '../NoteActions.ts'
import { settleLines } from '../text/settleLines.ts'
import { splitHashtags } from '../text/splitHashtags.ts'
import { allowedElements, allowedProps, hiddenElements } from './allowedElements.ts'
import { applyLayouts } from './applyLayouts.ts'
import type { ElementRenderers, RenderContext, RenderNodes } from './elementRenderer.ts'
import { foldToggles } from './foldToggles.ts'
import { markdownElements } from './markdownElements.tsx'
import { noteElements } from './noteElements.tsx'
import { isBetweenBlocks, renderBlocks, withKeys } from './renderBlocks.tsx'

const allElements: ElementRenderers = { ...markdownElements, ...noteElements }
const voidElements = new Set(['br', 'hr', 'wbr'])

// Scripts do not run and images do not load in a document without a window.
const inertDocument = document.implementation.createHTMLDocument('')

/**
 * Renders a note's HTML as React elements. Elements and attributes are allow-listed: removing only what is known to be
 * dangerous would not make a stranger's note safe.
 */
export function renderHtml(
  html: string,
  typeset?: MathPlugins['typeset'],
  renderers = allElements,
  drawText?: RenderContext['drawText'],
): ReactNode[] {
  const note = inertDocument.createElement('div')
  note.innerHTML = html
  foldToggles(note)
  setDirections(note.children)
  if (html.includes('<!-- layout ')) applyLayouts(note)
  const context: RenderContext = { hasTags: false, isInLink: false, note, typeset, renderers, drawText }
  return renderBlocks(note.childNodes, (nodes, change) => renderNodes(nodes, { ...context, ...change }))
}

/**
 * An English text stays readable in an Arabic list. Blocks inside follow, or a list would put its bullets on both sides,
 * and one without letters has the direction of the block before. The editor does the same.
 */
function setDirections(blocks: HTMLCollection) {
  let direction: Direction | undefined
  for (const block of blocks) {
    const isGroup = block.localName === 'column_group'
    // Code is English in every note, and columns stand like the text before them.
    const isNeutral = block.localName === 'pre' || (isGroup && direction)
    const text = block.textContent ?? ''
    if (!isNeutral) direction = ownDirection(text) ?? direction
    if (direction && !block.hasAttribute('dir')) block.setAttribute('dir', direction)
    if (hasRightToLeft(text)) settleLines(block)
    if (isGroup) for (const column of block.children) setDirections(column.children)
    if (block.localName === 'details') setDirections(block.children)
  }
}

function renderNodes(nodes: Iterable<Node>, context: RenderContext): ReactNode {
  const rendered = Array.from(nodes, (node) => renderNode(node, context))
  // Most elements hold a single text, for which React creates no separate text node unless it is in an array.
  return rendered.length === 1 ? rendered[0] : withKeys(rendered)
}

/** All but the last of several blanks in a row, which the browser would show as one. At the start of a line, they indent source. */
const columnGap = /(?:^|(?<=\S)) +(?= )/g

function renderNode(node: Node, context: RenderContext): ReactNode {
  if (node instanceof Text) {
    if (isBetweenBlocks(node)) return null
    if (context.drawText) return context.drawText(node.data)
    const text = node.data.replace(columnGap, (blanks) => '\u00A0'.repeat(blanks.length))
    return context.hasTags && text.includes('#') ? <TagText text={text} /> : text
  }
  // SVG and MathML elements are not HTMLElements.
  if (!(node instanceof HTMLElement) || hiddenElements.has(node.localName)) return null
  const render: RenderNodes = (nodes, change) =>
    renderNodes(nodes, change ? { ...context, ...change } : context)
  const name = node.localName
  const renderer = Object.hasOwn(context.renderers, name) ? context.renderers[name] : undefined
  if (renderer) return renderer(node, render, context)
  if (!allowedElements.has(name)) return render(node.childNodes)
  const props = allowedProps(node)
  return voidElements.has(name)
    ? createElement(name, props)
    : createElement(name, props, render(node.childNodes))
}

/** Text with its hashtags as links to the notes that have them. */
export const TagText = ({ text }: { text: string }) =>
  splitHashtags(text).map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a text never changes
    <Fragment key={index}>{'type' in part ? <Tag path={part.path} /> : part.text}</Fragment>
  ))

function Tag({ path }: { path: string }) {
  const { areTagsInert } = use(NoteActions)
  const address = `/all?searchText=${encodeURIComponent(`#${path}`)}`
  const tag = (
    <span className="quenzo-tag" dir="auto">
      {`#${path}`}
    </span>
  )
  if (areTagsInert) return tag

  const open = (click: MouseEvent) => {
    click.stopPropagation()
    if (click.ctrlKey || click.metaKey || click.shiftKey) return
    click.preventDefault()
    navigate(address)
    // The URL alone does not reload a list that is already mounted. Not through the store, which public pages don't load.
    event.emit('notes:reload')
  }
  return (
    <a className="note-tag" href={address} draggable={false} onClick={open}>
      {tag}
    </a>
  )
}
