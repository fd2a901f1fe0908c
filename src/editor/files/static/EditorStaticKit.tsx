import {
  createSlatePlugin,
  keyToDataAttribute,
  type NodeComponent,
  type SlateEditor,
  type TElement,
} from 'platejs'
import { blockDirections } from '../../document/blockDirections.ts'
import { CalloutElementStatic } from '../../kinds/callout/CalloutElementStatic.tsx'
import { decorateStaticCode } from '../../kinds/code/decorateCode.ts'
import { inlineSuggestionAttributes } from '../../marks/suggestions/suggestedElements.tsx'
import { blockStyle, hasBullet, listAttributes } from '../../surface/blockStyle.ts'
import {
  AppBlockElementStatic,
  CodeBlockElementStatic,
  CodeLineElementStatic,
  HiddenElementStatic,
} from './boxElements.tsx'
import {
  DateElementStatic,
  FootnoteReferenceElementStatic,
  LinkElementStatic,
  MentionElementStatic,
} from './inlineElements.tsx'
import {
  CodeLeafStatic,
  CodeSyntaxLeafStatic,
  CommentLeafStatic,
  HighlightLeafStatic,
  KbdLeafStatic,
  StyledLeafStatic,
  SuggestionLeafStatic,
} from './leaves.tsx'
import { EquationElementStatic, InlineEquationElementStatic } from './mathElements.tsx'
import {
  AudioElementStatic,
  CodeDrawingElementStatic,
  DrawingElementStatic,
  EmbedElementStatic,
  FileElementStatic,
  ImageElementStatic,
  VideoElementStatic,
  VoidRemoveOverlayStatic,
} from './mediaElements.tsx'
import { TableCellElementStatic, TableElementStatic, TableRowElementStatic } from './tableElements.tsx'
import {
  BlockquoteElementStatic,
  ColumnElementStatic,
  ColumnGroupElementStatic,
  FootnoteDefinitionElementStatic,
  HeadingElementStatic,
  HrElementStatic,
  ListElementStatic,
  ParagraphElementStatic,
  TocElementStatic,
  ToggleElementStatic,
} from './textElements.tsx'

type Components = Record<string, NodeComponent>

const elements = (components: Components, node = {}) =>
  Object.entries(components).map(([key, component]) =>
    createSlatePlugin({ key, node: { ...staticNode, component, ...node } }),
  )

/** All properties of a node are in one attribute, from which an import restores them. The framework's lose the types. */
const staticNode = {
  isElement: true,
  props: ({ element }: { element: TElement }) => {
    const { children: _, id: __, ...properties } = element
    return { 'data-node': JSON.stringify(properties) }
  },
  toDataAttributes: ({ node }: { node: TElement }) =>
    Object.fromEntries(Object.keys(node).map((key) => [keyToDataAttribute(key), undefined])),
}

const leaves = (components: Components, node = {}) =>
  Object.entries(components).map(([key, component]) =>
    createSlatePlugin({ key, node: { isLeaf: true, component, ...node } }),
  )

const tags = (names: Record<string, keyof HTMLElementTagNameMap>) =>
  Object.entries(names).map(([key, as]) => createSlatePlugin({ key, node: { isLeaf: true }, render: { as } }))

const BlockStylePlugin = createSlatePlugin({
  key: 'blockStyle',
  inject: {
    isBlock: true,
    nodeProps: { transformProps: ({ editor, element }) => element && staticBlockAttributes(editor, element) },
  },
  render: {
    aboveNodes: ({ editor, element }) =>
      isNumbered(element)
        ? ({ children }) => (
            <ListElementStatic element={element} dir={blockDirections(editor.children).get(element)}>
              {children}
            </ListElementStatic>
          )
        : undefined,
  },
})

const isNumbered = (element: TElement) => Boolean(element.listStyleType) && !hasBullet(element)

/** Bulleted items are displayed as list items, and the others are inside one, which has their margin. */
function staticBlockAttributes(editor: SlateEditor, element: TElement) {
  const { marginInlineStart, ...style } = blockStyle(element) ?? {}
  if (isNumbered(element)) return { style }
  const dir = blockDirections(editor.children).get(element)
  if (element.type === 'img') return { dir, style }
  if (!hasBullet(element)) return { dir, style: { marginInlineStart, ...style } }
  const item = listAttributes(String(element.listStyleType), element)
  return { ...item, dir, style: { ...item.style, marginInlineStart, ...style } }
}

const SuggestionStaticPlugin = createSlatePlugin({
  key: 'suggestion',
  node: { isLeaf: true, component: SuggestionLeafStatic },
  inject: {
    isElement: true,
    nodeProps: { transformProps: ({ element }) => element && inlineSuggestionAttributes(element) },
  },
  render: {
    belowRootNodes: VoidRemoveOverlayStatic,
  },
})

const isVoid = { isVoid: true }
const isInline = { isInline: true }

/** The elements and marks of the editor as plain markup, for a static editor. */
export const EditorStaticKit = [
  ...elements({
    p: ParagraphElementStatic,
    h1: HeadingElementStatic,
    h2: HeadingElementStatic,
    h3: HeadingElementStatic,
    h4: HeadingElementStatic,
    h5: HeadingElementStatic,
    h6: HeadingElementStatic,
    blockquote: BlockquoteElementStatic,
    code_line: CodeLineElementStatic,
    table: TableElementStatic,
    tr: TableRowElementStatic,
    td: TableCellElementStatic,
    th: TableCellElementStatic,
    toggle: ToggleElementStatic,
    callout: CalloutElementStatic,
    column_group: ColumnGroupElementStatic,
    column: ColumnElementStatic,
    footnoteDefinition: FootnoteDefinitionElementStatic,
  }),
  createSlatePlugin({
    key: 'code_block',
    node: { ...staticNode, component: CodeBlockElementStatic },
    decorate: ({ entry }) => decorateStaticCode(entry),
  }),
  ...elements(
    {
      hr: HrElementStatic,
      toc: TocElementStatic,
      img: ImageElementStatic,
      video: VideoElementStatic,
      audio: AudioElementStatic,
      file: FileElementStatic,
      media_embed: EmbedElementStatic,
      equation: EquationElementStatic,
      code_drawing: CodeDrawingElementStatic,
      excalidraw: DrawingElementStatic,
      'app-block': AppBlockElementStatic,
      hidden_block: HiddenElementStatic,
    },
    isVoid,
  ),
  ...elements({ a: LinkElementStatic }, isInline),
  ...elements(
    {
      mention: MentionElementStatic,
      inline_equation: InlineEquationElementStatic,
      date: DateElementStatic,
      footnoteReference: FootnoteReferenceElementStatic,
      hidden_inline: HiddenElementStatic,
    },
    { ...isVoid, ...isInline },
  ),
  ...tags({
    bold: 'strong',
    italic: 'em',
    underline: 'u',
    strikethrough: 's',
    subscript: 'sub',
    superscript: 'sup',
  }),
  ...leaves({
    code: CodeLeafStatic,
    html: CodeLeafStatic,
    highlight: HighlightLeafStatic,
    kbd: KbdLeafStatic,
    color: StyledLeafStatic,
    backgroundColor: StyledLeafStatic,
    fontSize: StyledLeafStatic,
    fontFamily: StyledLeafStatic,
    fontWeight: StyledLeafStatic,
    comment: CommentLeafStatic,
  }),
  ...leaves({ code_syntax: CodeSyntaxLeafStatic }, { isDecoration: true }),
  BlockStylePlugin,
  SuggestionStaticPlugin,
]
