import './contents.css'
import { useTranslation } from '../../../texts/useTranslation.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useTocElementState } from './useTocElementState.ts'

/** The headings of the note, which lead to them. */
export function TocElement({ editor, attributes, children }: ElementProps) {
  const { t } = useTranslation()
  const { headingList, activeContentId, onContentScroll } = useTocElementState(editor)
  return (
    <div {...attributes}>
      <div contentEditable={false} className="note-contents">
        {headingList.map(({ id, depth, path, title }) => (
          <button
            key={id}
            type="button"
            data-depth={depth}
            className="contents-entry"
            aria-current={id === activeContentId ? 'location' : undefined}
            onMouseDown={(event) => event.preventDefault()}
            onClick={(event) => {
              // The editor would put the caret into the table.
              event.stopPropagation()
              onContentScroll({ id, path, behavior: 'smooth' })
            }}
          >
            <bdi className="block truncate">{title}</bdi>
          </button>
        ))}
        {headingList.length === 0 && t('create-heading-for-contents')}
      </div>
      {children}
    </div>
  )
}
