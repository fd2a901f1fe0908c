import '../columns/columns.css'
import './blockElements.css'
import { useTranslation } from '../../../texts/useTranslation.ts'
import type { AppBlock, Column } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'

export const HorizontalRuleElement = ({ editor, attributes, element, children }: ElementProps) => (
  <div {...attributes} className="rule" data-selected={useIsSelected(editor, element) || undefined}>
    <hr contentEditable={false} />
    {children}
  </div>
)

export const ColumnGroupElement = ({ attributes, children }: ElementProps) => (
  <div {...attributes} className="columns">
    {children}
  </div>
)

export const ColumnElement = ({ attributes, element, children }: ElementProps<Column>) => (
  <div {...attributes} data-column style={{ width: element.width ?? '100%' }}>
    {children}
  </div>
)

/** The fallback that an App stored in the note, which needs no installed App. */
export function AppBlockElement({ attributes, element, children }: ElementProps<AppBlock>) {
  const { t } = useTranslation()
  const label = t('app-content', 'App content')
  return (
    <div {...attributes}>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset belongs to forms */}
      <div
        contentEditable={false}
        role="group"
        aria-label={label}
        data-app-block="true"
        data-app-id={element.appId}
        className="app-block"
      >
        <small>{label}</small>
        <strong>{element.fallback.title}</strong>
        {element.fallback.summary && <span>{element.fallback.summary}</span>}
      </div>
      {children}
    </div>
  )
}

/** Markdown that is part of the document but not visible. */
export const HiddenElement = ({ attributes, children }: ElementProps) => (
  <span {...attributes} contentEditable={false} className="hidden-source">
    {children}
  </span>
)
