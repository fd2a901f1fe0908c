import './todo.css'
import { getPluginByType, NodeApi, type RenderElementProps, type TElement, TextApi } from 'platejs'
import { type PlateEditor, useReadOnly } from 'platejs/react'
import { createElement } from 'react'
import { arabicWords } from '../../texts/ownDirection.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { blockDirections } from '../document/blockDirections.ts'
import {
  BlockSuggestionWrapper,
  inlineSuggestionAttributes,
  LineBreakBadge,
} from '../marks/suggestions/suggestedElements.tsx'
import { blockSuggestion } from '../marks/suggestions/suggestionData.ts'
import { hasAndroidKeyboard } from './androidInput.ts'
import { BlockErrorBoundary } from './BlockErrorBoundary.tsx'
import { blockStyle, listAttributes } from './blockStyle.ts'
import type { ElementProps } from './ElementProps.ts'
import { edge } from './renderText.tsx'

/**
 * Renders an element with the component, or else the tag, that its plugin names. The framework's wrappers and
 * subscriptions in each block would run at every key: a second of work per word in a long note.
 */
export const renderElement =
  (editor: PlateEditor) =>
  ({ element, attributes, children }: RenderElementProps) => {
    const { node: Component, as } = getPluginByType(editor, element.type)?.render ?? {}
    const own = blockSuggestion(element)
    // An answer that is written into the note is marked on its words.
    const suggestion = own?.type === 'update' || element.suggestionPreview ? undefined : own
    const content = suggestion?.isLineBreak ? (
      <>
        {children}
        <LineBreakBadge suggestion={suggestion} />
      </>
    ) : (
      children
    )
    const checkbox = element.listStyleType === 'todo' && <TodoCheckbox editor={editor} element={element} />
    const render = (all: ElementProps['attributes'], tag: string) =>
      Component ? (
        <Component editor={editor} element={element} attributes={all}>
          {content}
        </Component>
      ) : (
        createElement(as ?? tag, all, checkbox, content)
      )
    if (editor.api.isInline(element)) {
      return render({ ...attributes, ...inlineSuggestionAttributes(element) }, 'span')
    }
    const shared = blockAttributes(editor, element)
    return (
      <BlockErrorBoundary attributes={attributes} element={element} resetKey={element}>
        {suggestion && !suggestion.isLineBreak ? (
          <BlockSuggestionWrapper
            suggestion={suggestion}
            isWaiting={element.suggestionTransient === true}
            isVoid={editor.api.isVoid(element)}
          >
            {checkbox}
            {render({ ...attributes, ...shared }, 'p')}
          </BlockSuggestionWrapper>
        ) : Component && checkbox ? (
          // Components, such as those of code and images, do not render the checkbox of a task.
          <div {...shared}>
            {checkbox}
            {render(attributes, 'p')}
          </div>
        ) : (
          render({ ...attributes, ...shared }, 'p')
        )}
      </BlockErrorBoundary>
    )
  }

/** Ticks a to-do item. It stands beside the text, where the caret cannot go. */
function TodoCheckbox({ editor, element }: { editor: PlateEditor; element: TElement }) {
  const { t } = useTranslation()
  const readOnly = useReadOnly()
  return (
    <>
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
      {hasAndroidKeyboard && edge}
    </>
  )
}

/** The attributes that any block may have: its id, direction, list style, indentation, alignment and line height. */
function blockAttributes(editor: PlateEditor, element: TElement) {
  const list = typeof element.listStyleType === 'string' && listAttributes(element.listStyleType, element)
  const style = blockStyle(element)
  // An answer stands in the place of the empty line in which it was asked for.
  const isReplaced = element.suggestionPreview === true && blockSuggestion(element)?.type === 'remove'
  const id = {
    'data-block-id': typeof element.id === 'string' ? element.id : undefined,
    hidden: isReplaced || undefined,
    'data-waiting': element.suggestionPreview === true || undefined,
    dir: blockDirections(editor.children).get(element),
    'data-arabic': TextApi.isText(element.children[0]) ? arabicWords(NodeApi.string(element)) : undefined,
  }
  return list ? { ...id, ...list, style: { ...list.style, ...style } } : { ...id, style }
}
