import { SlateElement, type SlateElementProps } from 'platejs/static'
import { safeLinkUrl } from '../../../markdown/render/safeUrl.ts'
import { formatDay } from '../../../texts/dates/formatDay.ts'
import { parseDay } from '../../../texts/dates/parseDay.ts'
import { translations } from '../../../texts/translations.ts'
import type { DateElement, FootnoteReference, Link, Mention } from '../../document/document.ts'

export const LinkElementStatic = (props: SlateElementProps<Link>) => (
  <SlateElement
    {...props}
    as="a"
    attributes={{
      ...props.attributes,
      href: safeLinkUrl(props.element.url),
      target: props.element.target,
    }}
  />
)

export function MentionElementStatic({ children, ...props }: SlateElementProps<Mention>) {
  const [text] = props.element.children
  return (
    <SlateElement
      {...props}
      as="bdi"
      className="quenzo-tag"
      attributes={{ ...props.attributes, 'data-slate-value': props.element.value }}
      style={{
        fontWeight: text?.bold ? 700 : undefined,
        fontStyle: text?.italic ? 'italic' : undefined,
        textDecoration: text?.underline ? 'underline' : undefined,
      }}
    >
      {children}#{props.element.value}
    </SlateElement>
  )
}

export const DateElementStatic = ({ children, ...props }: SlateElementProps<DateElement>) => (
  <SlateElement {...props} as="span">
    <time className="date" dateTime={props.element.date}>
      {dateLabel(props.element) || translations.t('pick-a-date')}
    </time>
    {children}
  </SlateElement>
)

/** The editor says "Today", which would be wrong in a page that is opened tomorrow. */
function dateLabel({ date = '', rawDate }: DateElement): string {
  const day = parseDay(date)
  return rawDate || (day ? formatDay(day, 'longDay') : date)
}

export const FootnoteReferenceElementStatic = ({
  children,
  ...props
}: SlateElementProps<FootnoteReference>) => (
  <SlateElement {...props} as="sup">
    [{props.element.identifier}]{children}
  </SlateElement>
)
