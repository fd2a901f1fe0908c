import { useTranslation } from '../../../texts/useTranslation.ts'
import type { AppBlock } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'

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
