import type { TElement, TText } from 'platejs'
import type { EntityReference } from '../contracts/entityReference.ts'

/**
 * The editor's document: a list of blocks. Lists have no element of their own; an item is a paragraph with
 * `listStyleType` and `indent`.
 */
export type EditorDocument = EditorBlock[]

export interface EditorText extends TText, EditorMarks {}

/** Elements that stand in text carry their marks on the empty text inside them. */
export interface EditorMarks {
  bold?: boolean
  italic?: boolean
  underline?: boolean
  strikethrough?: boolean
  code?: boolean
  subscript?: boolean
  superscript?: boolean
  highlight?: boolean
  kbd?: boolean
  color?: string
  backgroundColor?: string
  fontSize?: string
  fontFamily?: string
  fontWeight?: string
  /** The text is HTML that no other element or mark stands for, shown and written back as its source. */
  html?: boolean
}

interface Block extends TElement {
  id?: string
  /** Attributes of its tag whose names mean something else to the editor. They are only written back. */
  keptAttributes?: Record<string, string>
}

export interface ListProperties {
  /** How deep a block stands in, from 1. */
  indent?: number
  listStyleType?: string
  /** The number of the item. A missing one means 1. */
  listStart?: number
  listRestart?: number
  listRestartPolite?: number
  checked?: boolean
}

interface TextBlock extends Block, ListProperties {
  children: EditorInline[]
  align?: string
  lineHeight?: number
}

export interface Paragraph extends TextBlock {
  type: 'p'
}

export interface Heading extends TextBlock {
  type: 'h1' | 'h2' | 'h3' | 'h4' | 'h5' | 'h6'
}

/** Its line folds the more indented blocks that follow. */
export interface Toggle extends TextBlock {
  type: 'toggle'
}

export interface Blockquote extends Block, ListProperties {
  type: 'blockquote'
}

export interface Rule extends Block {
  type: 'hr'
}

export interface CodeBlock extends Block, ListProperties {
  type: 'code_block'
  children: CodeLine[]
  lang?: string
  /** What follows the language in the first line of the stored block. */
  meta?: string
}

export interface CodeLine extends Block {
  type: 'code_line'
}

export interface Table extends Block {
  type: 'table'
  children: TableRow[]
  colSizes?: number[]
  marginLeft?: number
}

export interface TableRow extends Block {
  type: 'tr'
  children: TableCell[]
  size?: number
}

export interface TableCell extends Block {
  type: 'td' | 'th'
  background?: string
  borders?: Partial<Record<'top' | 'right' | 'bottom' | 'left', { size?: number }>>
  colSpan?: number
  rowSpan?: number
  /** How the column under a header cell is aligned. */
  columnAlign?: 'left' | 'center' | 'right'
}

export interface Contents extends Block {
  type: 'toc'
}

/** A picture, a film, a sound, a file or another site's player. */
export interface Media extends Block, ListProperties {
  type: 'img' | 'video' | 'audio' | 'file' | 'media_embed'
  url: string
  width?: number | string
  align?: string
  caption?: EditorText[]
  title?: string
  name?: string
  isUpload?: boolean
  provider?: string
  sourceUrl?: string
}

export interface Callout extends Block {
  type: 'callout'
  icon?: string
  backgroundColor?: string
  variant?: string
}

export interface ColumnGroup extends Block {
  type: 'column_group'
}

export interface Column extends Block {
  type: 'column'
  width?: string
}

export interface Equation extends Block {
  type: 'equation'
  texExpression: string
  /** What follows the first "$$" in its line. */
  meta?: string
}

/** Shows an entity of an installed App, or its fallback where the App is missing. */
export interface AppBlock extends Block, EntityReference {
  type: 'app-block'
}

export interface FootnoteDefinition extends Block {
  type: 'footnoteDefinition'
  identifier: string
}

export interface CodeDrawing extends Block {
  type: 'code_drawing'
  data: { drawingType: string; drawingMode: string; code: string }
}

export interface Drawing extends Block {
  type: 'excalidraw'
}

/**
 * Markdown that shows nothing: a comment, the targets of links, front matter. It is void, cannot be selected and
 * stands where it stood in the note, or the next save would delete it.
 */
export interface HiddenBlock extends Block {
  type: 'hidden_block'
  source: string
}

export type EditorBlock =
  | Paragraph
  | Heading
  | Toggle
  | Blockquote
  | Rule
  | CodeBlock
  | CodeLine
  | Table
  | TableRow
  | TableCell
  | Contents
  | Media
  | Callout
  | ColumnGroup
  | Column
  | Equation
  | AppBlock
  | FootnoteDefinition
  | CodeDrawing
  | Drawing
  | HiddenBlock

export interface Link extends TElement {
  type: 'a'
  url: string
  title?: string
  target?: string
}

/** A tag. Its value is the path without "#". */
export interface Mention extends TElement {
  type: 'mention'
  value: string
  key?: string
}

export interface InlineEquation extends TElement {
  type: 'inline_equation'
  texExpression: string
}

/** `rawDate` is a date as someone wrote it; picking a day clears it. */
export interface DateElement extends TElement {
  type: 'date'
  date?: string
  rawDate?: string
}

export interface FootnoteReference extends TElement {
  type: 'footnoteReference'
  identifier: string
}

/** A comment in the middle of a text, kept like a `HiddenBlock`. */
export interface HiddenInline extends TElement {
  type: 'hidden_inline'
  source: string
}

/** The field in which a tag, or the name of an emoji or a footnote, is being typed. It is never stored. */
export interface TypedField extends TElement {
  type: 'mention_input' | 'emoji_input' | 'footnoteInput'
  trigger: string
}

export type EditorInline =
  EditorText | Link | Mention | InlineEquation | DateElement | FootnoteReference | HiddenInline | TypedField

export type EditorNode = EditorBlock | EditorInline
