import { NodeApi, type TElement } from 'platejs'
import { type PlateEditor, useReadOnly } from 'platejs/react'
import { useTranslation } from '../../texts/useTranslation.ts'

/** Ticks a to-do item. It lies left of the item's text, outside of what the caret can reach. */
export function TodoBox({ editor, element }: { editor: PlateEditor; element: TElement }) {
  const { t } = useTranslation()
  const readOnly = useReadOnly()
  return (
    <span contentEditable={false} className="todo-box">
      <input
        type="checkbox"
        className="task-box"
        aria-label={NodeApi.string(element) || t('todo')}
        checked={element.checked === true}
        readOnly={readOnly}
        disabled={readOnly}
        onMouseDown={(event) => event.preventDefault()}
        onChange={(event) => editor.tf.setNodes({ checked: event.target.checked }, { at: element })}
      />
    </span>
  )
}
