import { useTranslation } from '../../../texts/useTranslation.ts'
import type { Toggle } from '../../document/document.ts'
import { flipToggle } from '../../document/toggles.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import type { ElementProps } from '../../surface/ElementProps.ts'

/** The line of a toggle. `ToggleStates` marks the open ones. */
export function ToggleElement({ editor, attributes, element, children }: ElementProps<Toggle>) {
  const { t } = useTranslation()
  return (
    <div {...attributes} className="toggle">
      <button
        type="button"
        contentEditable={false}
        className="toggle-button"
        aria-label={t('toggle')}
        onMouseDown={(event) => event.preventDefault()}
        onClick={(event) => {
          event.preventDefault()
          flipToggle(editor, element)
        }}
      >
        <EditorIcon name="chevron-right" />
      </button>
      {children}
    </div>
  )
}
