import type { TElement, TText } from 'platejs'
import type { EntityReference } from '../../contracts/apps/entityReference.ts'

/**
 * The editor's document: a list of blocks. Lists have no element of their own; an item is a paragraph with
 * `listStyleType` and `indent`.
 */
export type EditorDocument = EditorBlock[]

export interface EditorText extends TText, EditorMarks {}

/** Inline elements carry their marks on the empty text node inside them. */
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
  /** HTML without an element or mark of its own, shown and saved as source. */
  html?: boolean
}

interface Block extends TElement {
  id?: string
  /** Attributes of its tag whose names the editor uses otherwise. They are only saved again. */
  keptAttributes?: Record<string, string>
}

export interface ListProperties {
  /** The level of indentation, from 1. */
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

/** Folds the more indented blocks that follow. */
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
  /** The rest of the info string, after the language. */
  meta?: string
}

interface CodeLine extends Block {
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
  /** The alignment of the column, stored in its header cell. */
  columnAlign?: 'left' | 'center' | 'right'
}

export interface Contents extends Block {
  type: 'toc'
}

/** An image, a video, an audio or other file, or an embedded player. */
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
  /** The size of the picture in the text when it was uploaded. */
  initialWidth?: number
  initialHeight?: number
}

/** The place of a file that is not uploaded yet. It is never saved. */
export interface Placeholder extends Block {
  type: 'placeholder'
  placeholderId: string
  mediaType: Exclude<Media['type'], 'media_embed'>
}

export interface Callout extends Block {
  type: 'callout'
  icon?: string
  backgroundColor?: string
  variant?: string
}

interface ColumnGroup extends Block {
  type: 'column_group'
}

export interface Column extends Block {
  type: 'column'
  width?: string
}

export interface Equation extends Block {
  type: 'equation'
  texExpression: string
  /** The text after the opening "$$". */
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
  /** An SVG file that also contains the scene. */
  src?: string
  /** Set if there are photos in it. */
  photos?: 'true'
}

/**
 * Markdown that renders nothing: a comment, link definitions, front matter. It stays in the document, void and not
 * selectable, or the next save would delete it.
 */
interface HiddenBlock extends Block {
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
  | Placeholder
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
  /** Whether readers see it on a line of its own. */
  isDisplay?: boolean
}

/** `rawDate` is a date written by hand; picking a day clears it. */
export interface DateElement extends TElement {
  type: 'date'
  date?: string
  rawDate?: string
}

export interface FootnoteReference extends TElement {
  type: 'footnoteReference'
  identifier: string
}

/** A comment inside a paragraph; see `HiddenBlock`. */
interface HiddenInline extends TElement {
  type: 'hidden_inline'
  source: string
}

/** An open combobox, in which a tag or the name of an emoji or a footnote is typed. It is never saved. */
interface ComboboxInput extends TElement {
  type: 'mention_input' | 'emoji_input' | 'footnoteInput' | 'slash_input'
  trigger: string
}

export type EditorInline =
  | EditorText
  | Link
  | Mention
  | InlineEquation
  | DateElement
  | FootnoteReference
  | HiddenInline
  | ComboboxInput
