import { getPluginByType, type RenderElementProps } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { createElement } from 'react'
import { BlockErrorBoundary } from '../elements/BlockErrorBoundary.tsx'
import { TodoBox } from '../elements/TodoBox.tsx'
import { blockAttributes } from './blockAttributes.ts'

/**
 * Draws the elements of a document by the component, or else the tag, that their plugin names. A wrapper or a
 * subscription in each block would run at every key: in a long note that is a second of work for a word.
 */
export const drawElement =
  (editor: PlateEditor) =>
  ({ element, attributes, children }: RenderElementProps) => {
    const { node: Component, as } = getPluginByType(editor, element.type)?.render ?? {}
    const box = element.listStyleType === 'todo' && <TodoBox editor={editor} element={element} />
    const draw = (all: typeof attributes, tag: string) =>
      Component ? (
        <Component editor={editor} element={element} attributes={all}>
          {children}
        </Component>
      ) : (
        createElement(as ?? tag, all, box, children)
      )
    if (editor.api.isInline(element)) return draw(attributes, 'span')
    const own = blockAttributes(element)
    return (
      <BlockErrorBoundary attributes={attributes} element={element} resetKey={element}>
        {Component && box ? (
          // What draws itself, as code and pictures do, has no place for the box of a task.
          <div {...own}>
            {box}
            {draw(attributes, 'p')}
          </div>
        ) : (
          draw({ ...attributes, ...own }, 'p')
        )}
      </BlockErrorBoundary>
    )
  }
