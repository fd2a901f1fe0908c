import type { TElement } from 'platejs'
import { SlateElement, type SlateElementProps } from 'platejs/static'
import type { ReactNode } from 'react'
import { translations } from '../../../texts/translations.ts'
import type { Column, FootnoteDefinition, Heading } from '../../document/document.ts'
import { itemNumber } from '../../document/itemNumber.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { headingsOf } from '../../kinds/contents/headings.ts'
import { indentOf } from '../../surface/blockStyle.ts'
import { StaticIcon } from './StaticIcon.tsx'

/** In footnotes, a paragraph may contain blocks. Browsers would end a `<p>` before them. */
export const ParagraphElementStatic = (props: SlateElementProps) => (
  <SlateElement {...props} as={props.element.children.some(isBlock) ? 'div' : 'p'} />
)

/** Links inside the page lead to the empty anchor. */
export const HeadingElementStatic = ({ children, ...props }: SlateElementProps<Heading>) => (
  <SlateElement {...props} as={props.element.type}>
    {/* biome-ignore lint/a11y/useAnchorContent lint/a11y/useValidAnchor: it is a target, not a link */}
    <a id={props.element.id} />
    {children}
  </SlateElement>
)

export const BlockquoteElementStatic = (props: SlateElementProps) => (
  <SlateElement {...props} as="blockquote" />
)

export const HrElementStatic = ({ children, ...props }: SlateElementProps) => (
  <SlateElement {...props}>
    <hr contentEditable={false} />
    {children}
  </SlateElement>
)

/** What a toggle governs follows it, and is always shown. */
export const ToggleElementStatic = ({ children, ...props }: SlateElementProps) => (
  <SlateElement {...props} className="static-toggle">
    <span contentEditable={false} className="static-chevron">
      <StaticIcon name="chevron-right" size={16} />
    </span>
    {children}
  </SlateElement>
)

interface ItemProps {
  element: TElement
  dir?: string
  children: ReactNode
}

/** A numbered item or a task. Each is a list of its own, since the document has no element around them. */
export function ListElementStatic({ element, dir, children }: ItemProps) {
  const number = itemNumber(element)
  const isTask = element.listStyleType === 'todo'
  return (
    <ol
      className="static-list"
      dir={dir}
      start={number === 1 ? undefined : number}
      style={{
        listStyleType: isTask ? 'none' : String(element.listStyleType),
        marginInlineStart: indentOf(element),
      }}
    >
      {isTask && <TodoMarkerStatic element={element} />}
      {isTask ? <TodoLiStatic element={element}>{children}</TodoLiStatic> : <li>{children}</li>}
    </ol>
  )
}

export const TodoMarkerStatic = ({ element }: Pick<ItemProps, 'element'>) => (
  <span
    contentEditable={false}
    className="static-task-box"
    data-state={element.checked === true ? 'checked' : 'unchecked'}
  >
    {element.checked === true && <StaticIcon name="check" size={14} />}
  </span>
)

const TodoLiStatic = ({ element, children }: ItemProps) => (
  <li className="static-task" data-checked={element.checked === true || undefined}>
    {children}
  </li>
)

export const ColumnGroupElementStatic = (props: SlateElementProps) => (
  <SlateElement {...props} className="columns" />
)

export const ColumnElementStatic = ({ children, ...props }: SlateElementProps<Column>) => (
  <SlateElement {...props} style={{ width: props.element.width ?? '100%' }}>
    <div className="static-column">{children}</div>
  </SlateElement>
)

export const FootnoteDefinitionElementStatic = ({
  children,
  ...props
}: SlateElementProps<FootnoteDefinition>) => (
  <SlateElement {...props} className="static-footnote">
    <span contentEditable={false}>{props.element.identifier}</span>
    <div>{children}</div>
  </SlateElement>
)

export function TocElementStatic({ children, ...props }: SlateElementProps) {
  const headings = headingsOf(props.editor)
  return (
    <SlateElement {...props} className="note-contents static-contents">
      {headings.map(({ id, depth, title }) => (
        <a key={id} href={`#${id}`} data-depth={depth}>
          {title}
        </a>
      ))}
      {headings.length === 0 && <small>{translations.t('create-heading-for-contents')}</small>}
      {children}
    </SlateElement>
  )
}
